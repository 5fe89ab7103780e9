import type { Task } from './task';

/** One item where the tree shows it. The root's children are on level 1. */
export interface TaskRow {
  readonly task: Task;
  readonly level: number;
  readonly hasChildren: boolean;
  readonly isOpen: boolean;
}

/** A task list by the places of its items, found from the flat list: the records themselves know only their parents. */
export class TaskTree {
  /** In the order among siblings. */
  readonly tasks: readonly Task[];
  readonly root: Task | undefined;
  /** What has no place in the tree, as its parent is missing. */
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
        // A second item of the same id might hold the first one.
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

  /** The last one that was added below the item of this id. */
  newestUnder(serverId: number): Task | undefined {
    const children = this.childrenOf({ serverId });
    return children.find(({ sortOrder }) => sortOrder === children.at(-1)!.sortOrder);
  }

  /** The item with all that hangs on it. */
  withAllBelow(task: Task): Task[] {
    return [task, ...this.childrenOf(task).flatMap(child => this.withAllBelow(child))];
  }

  /** None for an item whose way to the root is broken. */
  levelOf({ prevLevel }: Pick<Task, 'prevLevel'>): number | undefined {
    const level = this.levels.get(prevLevel);
    return level === undefined ? undefined : level + 1;
  }

  /** What is to be seen while the items with these keys are open, from the top down; the root itself is the tree's header. */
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
