import type { Environment } from './environment.model';
import { practiceSettings } from './practice-settings';

/** `npm run release` replaces these settings with environment variables. */
export const environment: Environment = { ...practiceSettings, production: true };
