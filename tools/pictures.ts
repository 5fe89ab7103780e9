/**
 * Renders the images of the app and its native projects from the drawings in src/pictures: `node tools/pictures.ts`.
 * The images are committed, so run this only after changing a drawing.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { browserOptions } from './browser.ts';

const browser = await chromium.launch(browserOptions());
const page = await browser.newPage();

/** Renders an SVG drawing as PNG, with a transparent background unless `isOpaque` is set. */
async function draw(drawing: string, file: string, width: number, isOpaque = false): Promise<void> {
  const [, , , across, down] = /viewBox="(\S+) (\S+) (\S+) (\S+)"/.exec(drawing)!;
  await page.setViewportSize({ width, height: Math.round((width * Number(down)) / Number(across)) });
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${drawing}`);
  await page.screenshot({ path: file, omitBackground: !isOpaque });
}

const read = (name: string) => readFileSync(`src/pictures/${name}.svg`, 'utf8');

for (const folder of ['file', 'home', 'line-types']) {
  for (const file of readdirSync(`src/pictures/${folder}`)) {
    const picture = `${folder}/${file.replace('.svg', '')}`;
    await draw(read(picture), `src/assets/img/${picture}.png`, 144);
  }
}

await draw(read('brimley-light'), 'src/assets/img/brimley-light.png', 768);
await draw(read('brimley-dark'), 'src/assets/img/brimley-dark.png', 768);
await draw(read('notfound'), 'src/assets/img/notfound.png', 384);
await draw(read('appicon'), 'src/assets/img/appicon.png', 512);
await draw(read('favicon'), 'src/assets/icon/favicon.png', 64);

const icon = read('appicon');
const assets = 'ios/App/App/Assets.xcassets';
await draw(icon, `${assets}/AppIcon.appiconset/AppIcon-512@2x.png`, 1024, true);
// The splash screen: the logo, small on a large background that each device crops to its own screen.
const wide = icon.replace(/viewBox="[^"]*"/, 'viewBox="-150 -150 400 400"').replace(/<rect[^>]*\/>/, '');
for (const [theme, ground] of [
  ['light', '#107054'],
  ['dark', '#0f1513'],
])
  await draw(
    wide.replace('<svg', `<svg style="background: ${ground}"`),
    `${assets}/Splash.imageset/splash-${theme}.png`,
    2732,
    true,
  );
await browser.close();

/** Writes the logo as an Android vector drawable, in the middle of a square with sides of `side` units. */
function writeVector(name: string, size: number, side: number): void {
  const shapes = [...icon.slice(icon.indexOf('<g')).matchAll(/<(path|rect) ([^>]*?)\/>/g)].map(
    ([, shape, attributes]) => {
      const of: Record<string, string> = Object.fromEntries(
        [...attributes!.matchAll(/(\w+)="([^"]*)"/g)].map(([, key, value]) => [key!, value!]),
      );
      return shape === 'path' ? of['d']! : pathOf(Number(of['x']), Number(of['y']), of);
    },
  );
  const middle = side / 2 - 50;
  writeFileSync(
    `android/app/src/main/res/drawable/${name}.xml`,
    `<?xml version="1.0" encoding="utf-8"?>
<!-- Made by tools/pictures.ts -->
<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="${size}dp"
    android:height="${size}dp"
    android:viewportWidth="${side}"
    android:viewportHeight="${side}">
    <group android:translateX="${middle}" android:translateY="${middle}">
${shapes.map(path => `        <path android:fillColor="#FFFFFF" android:pathData="${path}" />`).join('\n')}
    </group>
</vector>
`,
  );
}

/** A rectangle with round corners. */
function pathOf(x: number, y: number, { width, height, rx }: Record<string, string>): string {
  const r = Number(rx);
  const [across, down] = [Number(width) - 2 * r, Number(height) - 2 * r];
  const corner = (toX: number, toY: number) => `a${r} ${r} 0 0 1 ${toX} ${toY}`;
  return `M${x + r} ${y}h${across}${corner(r, r)}v${down}${corner(-r, r)}h${-across}${corner(-r, -r)}v${-down}${corner(r, -r)}z`;
}

// Launchers crop icons to different shapes. Only the middle two thirds are always visible.
writeVector('sign', 108, 180);
writeVector('ic_stat_onesignal_default', 24, 100);
