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
  private readonly children = new Map<number, Task[]>();
  private readonly levels = new Map<Task, number>();

  constructor(tasks: readonly Task[]) {
    this.tasks = tasks.toSorted((a, b) => a.sortOrder - b.sortOrder);
    this.root = this.tasks.find(task => task.isTopLevel);
    for (const task of this.tasks) {
      if (!task.serverId || task.serverId < 0) continue;
      const siblings = this.children.get(task.prevLevel);
      if (siblings) siblings.push(task);
      else this.children.set(task.prevLevel, [task]);
    }
    if (this.root) this.levels.set(this.root, 0);
    this.place(0, 1);
  }

  childrenOf({ serverId }: Pick<Task, 'serverId'>): readonly Task[] {
    return this.children.get(serverId ?? NaN) ?? [];
  }

  /** None for an item whose way to the root is broken. */
  levelOf(task: Task): number | undefined {
    return this.levels.get(task);
  }

  /** What has no place in the tree, as its parent is missing. */
  get astray(): readonly Task[] {
    return this.tasks.filter(task => !this.levels.has(task));
  }

  /** What is to be seen while the items with these keys are open, from the top down; the root itself is the tree's header. */
  rows(open: ReadonlySet<string>): TaskRow[] {
    const rows: TaskRow[] = [];
    const add = (task: Task) => {
      const children = this.childrenOf(task).filter(child => this.isUnder(task, child));
      const isOpen = children.length > 0 && open.has(task.uuid);
      rows.push({ task, level: this.levels.get(task)!, hasChildren: children.length > 0, isOpen });
      if (isOpen) children.forEach(add);
    };
    this.childrenOf({ serverId: 0 }).forEach(add);
    return rows;
  }

  private place(parent: number, level: number): void {
    for (const task of this.children.get(parent) ?? []) {
      if (this.levels.has(task)) continue;
      this.levels.set(task, level);
      this.place(task.serverId!, level + 1);
    }
  }

  /** Two items with one id would otherwise hold each other. */
  private isUnder(parent: Task, child: Task): boolean {
    return this.levels.get(child) === this.levels.get(parent)! + 1;
  }
}
