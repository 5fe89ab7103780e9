import type { Problem } from '../../../components/mlo-problem-bar/problem';
import type { TaskTree } from '../task/task-tree';

/** Warnings about downloaded items that the list can't show. */
export function problemsOf(tree: TaskTree | undefined): Problem[] {
  if (!tree?.tasks.length) return [];
  const missing = tree.astray.length;
  return [
    ...(tree.root ? [] : ['The heading of this list is missing. Nothing can be added at its top.']),
    ...(missing === 1 ? ["1 item isn't shown, as what it belongs to is missing."] : []),
    ...(missing > 1 ? [`${missing} items aren't shown, as what they belong to is missing.`] : []),
  ].map(text => ({ text, color: 'warning' }));
}
