import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import type { Opportunity } from '../../../services/reference/opportunity';
import type { OpportunityStage } from '../opportunity/opportunity-lookups';

/** A stage of the pipeline, with its opportunities and their total estimated revenue. */
export interface OpportunityGroup {
  readonly id: string;
  readonly name: string;
  readonly opportunities: readonly Opportunity[];
  readonly revenue: number;
}

/** Groups in the order of `stages`. Leaves out empty stages, and opportunities whose stage is unknown. */
export function groupByStage(
  opportunities: readonly Opportunity[],
  stages: readonly OpportunityStage[],
): OpportunityGroup[] {
  const byStage = Map.groupBy(opportunities, ({ stageRef }) => stageRef);
  return stages.flatMap(({ uuid, ref, description }) => {
    const members = byStage.get(ref);
    if (!members) return [];
    const name = stringIsNullOrEmpty(description) ? ref : `${ref} - ${description}`;
    const revenue = members.reduce((sum, member) => sum + (member.exclude ? 0 : (member.estimatedRevenue ?? 0)), 0);
    return [{ id: uuid, name, opportunities: members, revenue }];
  });
}

export type PipelineRow = OpportunityGroup | Opportunity;

/** All stages. Those whose ids are in `open` are followed by their opportunities. */
export function rowsOfPipeline(groups: readonly OpportunityGroup[], open: ReadonlySet<string>): PipelineRow[] {
  return groups.flatMap(group => (open.has(group.id) ? [group, ...group.opportunities] : [group]));
}

export function isGroup(row: PipelineRow): row is OpportunityGroup {
  return 'opportunities' in row;
}
