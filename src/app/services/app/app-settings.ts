import { immerable } from 'immer';
import { flag, type Kind, number, orNone, Table, text } from '../../infrastructure/database/table';
import { DateDisplayFormat } from '../../infrastructure/enums/date-display-format';
import { TableName } from '../../infrastructure/enums/table-name';
import { html } from '../../infrastructure/utils/html';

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
  /** Stored but not used. */
  diaryView = 'calendar';
}

/** Title and details of the error if settings of the app or of a company could not be saved. */
export const settingsNotSaved = [
  'Internal Error',
  html`An unexpected error occurred while saving some internal settings.<br /><br />If you'd just made a change, please
    try to make it again.`,
] as const;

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
