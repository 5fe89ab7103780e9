import type { Environment } from './environment.model';
import { practiceSettings } from './practice-settings';

/** A release takes its settings from the environment of the build instead (`npm run release`). */
export const environment: Environment = { ...practiceSettings, production: true };
