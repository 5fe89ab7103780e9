import { immerable } from 'immer';
import { DateDisplayFormat } from '../enums/date-display-format';

/** What the user has set on this device: the single row of its table. */
export class AppSettings {
  static readonly [immerable] = true;
  nudgeSlidingItems = true;
  scrollLists = true;
  selectedCompanyUuid: string | null = '';
  orderFilter = '';
  dateDisplayFormat: string = DateDisplayFormat.default;
  useSystemTheme = true;
  preferDarkMode = false;
  hasSeenWhatsNew = true;
  diaryView = 'calendar';
}
