import type { Task } from './task';

/** A visible row of the tree. The root's children are on level 1. */
export interface TaskRow {
  readonly task: Task;
  readonly level: number;
  readonly hasChildren: boolean;
  readonly isOpen: boolean;
}

/** The items of a task list as a tree, built from flat records that only know their parent. */
export class TaskTree {
  /** Sorted by `sortOrder`. */
  readonly tasks: readonly Task[];
  readonly root: Task | undefined;
  /** Items without a place in the tree, as an ancestor is missing. */
  readonly astray: readonly Task[];
  private readonly children = new Map<number, readonly Task[]>();
  /** By the back office's ids. */
  private readonly levels = new Map([[0, 0]]);

  constructor(tasks: readonly Task[]) {
    this.tasks = tasks.toSorted((a, b) => a.sortOrder - b.sortOrder);
    this.root = this.tasks.find(task => task.isTopLevel);
    const families = Map.groupBy(this.tasks, ({ prevLevel }) => prevLevel);
    const placed = new Set([this.root]);
    const place = (parent: number, level: number) => {
      const children: Task[] = [];
      for (const task of families.get(parent) ?? []) {
        // Skips a second item with the same id, which could be its own ancestor.
        if (task.serverId === null || this.levels.has(task.serverId)) continue;
        this.levels.set(task.serverId, level);
        placed.add(task);
        children.push(task);
      }
      this.children.set(parent, children);
      for (const child of children) place(child.serverId!, level + 1);
    };
    place(0, 1);
    this.astray = this.tasks.filter(task => !placed.has(task));
  }

  childrenOf({ serverId }: Pick<Task, 'serverId'>): readonly Task[] {
    return this.children.get(serverId ?? NaN) ?? [];
  }

  /** The last child by sort order; if several share it, the first of them. */
  newestUnder(serverId: number): Task | undefined {
    const children = this.childrenOf({ serverId });
    return children.find(({ sortOrder }) => sortOrder === children.at(-1)!.sortOrder);
  }

  withDescendants(task: Task): Task[] {
    return [task, ...this.childrenOf(task).flatMap(child => this.withDescendants(child))];
  }

  /** Undefined for an item with a missing ancestor. */
  levelOf({ prevLevel }: Pick<Task, 'prevLevel'>): number | undefined {
    const level = this.levels.get(prevLevel);
    return level === undefined ? undefined : level + 1;
  }

  /** The visible rows, top down, if only the items in `open` are expanded. The root is shown as the list's header. */
  rows(open: ReadonlySet<string>): TaskRow[] {
    const rows: TaskRow[] = [];
    const add = (task: Task) => {
      const children = this.childrenOf(task);
      const isOpen = children.length > 0 && open.has(task.uuid);
      rows.push({ task, level: this.levelOf(task)!, hasChildren: children.length > 0, isOpen });
      if (isOpen) children.forEach(add);
    };
    this.childrenOf({ serverId: 0 }).forEach(add);
    return rows;
  }
}
