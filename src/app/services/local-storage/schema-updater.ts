import type { SchemaStep } from './schema-step';
import { stepsFrom58 } from './schema-steps-from-58';
import { stepsTo57 } from './schema-steps-to-57';

/** The way from the initial schema to today's, in the order in which devices take it. */
export const SchemaUpdater = {
  updates: [...stepsTo57, ...stepsFrom58] as readonly SchemaStep[],

  getOutstandingUpdates(currentVersion: number): SchemaStep[] {
    return this.updates.filter(step => step.resultingSchemaVersion > currentVersion);
  },

  /** Newest first. */
  getCompletedUpdates(currentVersion: number): SchemaStep[] {
    return this.updates.filter(step => step.resultingSchemaVersion <= currentVersion).toReversed();
  },
};
