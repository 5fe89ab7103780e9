import { immerable } from 'immer';
import type { Row } from '../../infrastructure/database/sql';
import { flag, type Kind, number, orNone, Table, text } from '../../infrastructure/database/table';
import { DateDisplayFormat } from '../../infrastructure/enums/date-display-format';
import { TableName } from '../../infrastructure/enums/table-name';

/** The user's settings on this device, stored in a single row. */
export class AppSettings {
  static readonly [immerable] = true;
  /** The row's key. */
  readonly rowNumber: number = 1;
  nudgeSlidingItems = true;
  scrollLists = true;
  selectedCompanyUuid: string | null = '';
  orderFilter = '';
  dateDisplayFormat: string = DateDisplayFormat.default;
  useSystemTheme = true;
  preferDarkMode = false;
  hasSeenWhatsNew = true;
  diaryView = 'calendar';

  static fromDbRecord(row: Row): AppSettings {
    return appSettingsTable.read(row);
  }
}

const textOr = (fallback: string): Kind<string> => ({ ...text, read: value => text.read(value) || fallback });

export const appSettingsTable = new Table(
  TableName.appSettings,
  () => new AppSettings(),
  column => ({
    rowNumber: column('rowNumber', number),
    nudgeSlidingItems: column('nudgeSlidingItems', flag),
    scrollLists: column('scrollLists', flag),
    selectedCompanyUuid: column('selectedCompanyUuid', orNone(text)),
    orderFilter: column('orderFilter', textOr('all')),
    dateDisplayFormat: column('dateDisplayFormat', textOr(DateDisplayFormat.default)),
    useSystemTheme: column('useSystemTheme', flag),
    preferDarkMode: column('preferDarkMode', flag),
    hasSeenWhatsNew: column('hasSeenWhatsNew', flag),
    diaryView: column('diaryView', { ...textOr('schedule'), write: value => value || 'schedule' }),
  }),
);
