import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { a } from '../../../testing/records';
import { ColourScheme } from '../../platform/colour-scheme';
import { AppSettings } from './app-settings';
import { MarloAppService } from './marlo-app.service';
import { MarloLayoutService } from './marlo-layout.service';

const appSettings = signal(new AppSettings());
let systemIsDark = false;
let systemChanges: () => void;

function setUp(): MarloLayoutService {
  const onChange = (listener: () => void) => (systemChanges = listener);
  TestBed.configureTestingModule({
    providers: [
      { provide: MarloAppService, useValue: { appSettings } },
      { provide: ColourScheme, useValue: { prefersDark: () => systemIsDark, onChange } },
    ],
  });
  return TestBed.inject(MarloLayoutService);
}

it.each([
  { useSystemTheme: true, system: true, preferDarkMode: false, dark: true },
  { useSystemTheme: true, system: false, preferDarkMode: true, dark: false },
  { useSystemTheme: false, system: false, preferDarkMode: true, dark: true },
  { useSystemTheme: false, system: true, preferDarkMode: false, dark: false },
])(
  'system theme $useSystemTheme, system dark $system, prefers dark $preferDarkMode: dark $dark',
  ({ useSystemTheme, system, preferDarkMode, dark }) => {
    systemIsDark = system;
    const layout = setUp();
    appSettings.set(a(AppSettings, { useSystemTheme, preferDarkMode }));
    TestBed.tick();
    expect(layout.isDark()).toBe(dark);
    expect(layout.logoPath()).toBe(`./assets/img/brimley-${dark ? 'dark' : 'light'}.png`);
    expect(document.body.classList.contains('dark')).toBe(dark);
    expect(document.documentElement.classList.contains('ion-palette-dark')).toBe(dark);
  },
);

it("follows a change of the system's theme", () => {
  systemIsDark = false;
  const layout = setUp();
  appSettings.set(new AppSettings());
  expect(layout.isDark()).toBe(false);
  systemIsDark = true;
  systemChanges();
  expect(layout.isDark()).toBe(true);
});
