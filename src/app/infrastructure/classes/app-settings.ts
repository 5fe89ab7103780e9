import { immerable } from 'immer';
import { DateDisplayFormat } from '../enums/date-display-format';
import { TableName } from '../enums/table-name';
import type { Row } from './sql';
import { flag, type Kind, number, Table } from './table';

/** What the user has set on this device: the single row of its table. */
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

const uuid: Kind<string | null> = { read: value => value as string | null, write: value => value };
const textOr = (fallback: string): Kind<string> => ({
  read: value => String(value || fallback),
  write: value => value,
});

export const appSettingsTable = new Table(
  TableName.appSettings,
  () => new AppSettings(),
  column => ({
    rowNumber: column('rowNumber', number),
    nudgeSlidingItems: column('nudgeSlidingItems', flag),
    scrollLists: column('scrollLists', flag),
    selectedCompanyUuid: column('selectedCompanyUuid', uuid),
    orderFilter: column('orderFilter', textOr('all')),
    dateDisplayFormat: column('dateDisplayFormat', textOr(DateDisplayFormat.default)),
    useSystemTheme: column('useSystemTheme', flag),
    preferDarkMode: column('preferDarkMode', flag),
    hasSeenWhatsNew: column('hasSeenWhatsNew', flag),
    diaryView: column('diaryView', { ...textOr('schedule'), write: value => value || 'schedule' }),
  }),
);
