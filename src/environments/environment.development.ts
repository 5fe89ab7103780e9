import type { Environment } from './environment.model';
import { practiceSettings } from './practice-settings';

export const environment: Environment = { ...practiceSettings, production: false };
