import { TestBed } from '@angular/core/testing';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { AppVersion } from '../../platform/app-version';
import { MarloDatabaseService } from '../database/marlo-database.service';
import { MarloToastsService } from '../overlays/marlo-toasts.service';
import { AppSettings } from './app-settings';
import { MarloAppService } from './marlo-app.service';

const read = vi.fn<() => Promise<string>>();
let app: MarloAppService;
let database: MarloDatabaseService;

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  read.mockResolvedValue('4.2.0');
  TestBed.configureTestingModule({
    providers: [provideMemoryDatabase(), { provide: AppVersion, useValue: { read } }],
  });
  app = TestBed.inject(MarloAppService);
  database = TestBed.inject(MarloDatabaseService);
});

describe('start-up', () => {
  it('starts a new device with default settings, and then reads the saved ones', async () => {
    await app.init();
    expect(app.appSettings()).toEqual(new AppSettings());
    expect(app.versionString()).toBe('4.2.0');

    app.editAppSettings(settings => Object.assign(settings, { selectedCompanyUuid: null, diaryView: '' }));
    await app.saveAppSettings();
    app.editAppSettings(settings => void (settings.preferDarkMode = true));
    await app.init();
    expect(app.appSettings()).toEqual({
      ...new AppSettings(),
      selectedCompanyUuid: null,
      orderFilter: 'all',
      diaryView: 'schedule',
    });
  });

  it('fills in settings that an old version did not store', async () => {
    await app.init();
    await database.executeSQL('INSERT INTO AppSetting (rowNumber, useSystemTheme) VALUES (1, NULL)');
    await app.init();
    expect(app.appSettings()).toMatchObject({
      useSystemTheme: false,
      orderFilter: 'all',
      dateDisplayFormat: 'dd/MM/yyyy',
      diaryView: 'schedule',
    });
  });

  it('continues if the version of the app cannot be read', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    read.mockRejectedValue(new Error('not now'));
    await app.init();
    expect(app.versionString()).toBe('0.0.1');
  });

  it('fails if the database fails, and tries again the next time', async () => {
    vi.spyOn(database, 'performSchemaUpgrades').mockRejectedValueOnce(new Error('disk full'));
    await expect(app.init()).rejects.toThrow('disk full');
    await app.init();
    expect(app.versionString()).toBe('4.2.0');
  });
});

it('shows an error and rejects if the settings cannot be saved', async () => {
  const error = vi.spyOn(TestBed.inject(MarloToastsService), 'error').mockReturnValue();
  vi.spyOn(database, 'executeTogether').mockRejectedValue(new Error('disk full'));
  await expect(app.saveAppSettings()).rejects.toThrow('disk full');
  expect(error).toHaveBeenCalledWith('Internal Error', expect.anything());
});
