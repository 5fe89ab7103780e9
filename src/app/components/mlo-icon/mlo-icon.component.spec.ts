import { TestBed } from '@angular/core/testing';
import { globSync, readFileSync } from 'node:fs';
import type { IconName } from '../mlo-action-picker/action-picker';
import { findFontIcon } from './font-icons';
import { MarloIconComponent } from './mlo-icon.component';

async function draw(name: IconName | undefined, color?: string): Promise<Element> {
  const fixture = TestBed.createComponent(MarloIconComponent);
  fixture.componentRef.setInput('name', name);
  fixture.componentRef.setInput('color', color);
  await fixture.whenStable();
  return fixture.nativeElement as Element;
}

it.each([
  { name: 'add', ios: 'add', md: 'add-sharp' },
  { name: 'more', ios: 'ellipsis-horizontal', md: 'ellipsis-vertical-sharp' },
  { name: 'lock', ios: 'lock-closed', md: 'lock-closed-sharp' },
  { name: 'help-circle-outline', ios: 'help-circle-outline', md: 'help-circle-outline' },
  { name: 'G-user', ios: 'G-user', md: 'G-user-sharp' },
])('draws "$name" as an Ionic icon, in the variants for iOS and Android', async ({ name, ios, md }) => {
  expect((await draw(name)).querySelector('ion-icon')).toMatchObject({ ios, md });
});

it('finds icons of the icon font by prefix and name, even an old one, and glyphicons by class', async () => {
  expect((await draw(['fas', 'file-alt'])).querySelector('svg')?.dataset['icon']).toBe('file-lines');
  expect(findFontIcon(['far', 'thumbs-up'])).not.toBe(findFontIcon(['fas', 'thumbs-up']));
  expect((await draw('g-user', 'danger')).querySelector('.glyphicons.glyphicons-user.danger')).not.toBeNull();
});

it('draws nothing for an unknown name', async () => {
  for (const name of [undefined, '', ['fas', 'no-such-icon'] as const])
    expect((await draw(name)).querySelector('svg, ion-icon')).toBeNull();
});

it('includes every icon of the icon font that the app uses', () => {
  const sources = globSync('src/app/**/*.{html,ts}').filter(file => !file.endsWith('.spec.ts'));
  const named = sources.flatMap(file => [...readFileSync(file, 'utf8').matchAll(/\['(fa[bsr])', '([\w-]+)'\]/g)]);
  expect(named.length).toBeGreaterThan(5);
  expect(named.filter(([, prefix, name]) => !findFontIcon([prefix!, name!])).map(([icon]) => icon)).toEqual([]);
});
