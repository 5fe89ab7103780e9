/**
 * Makes the pictures of the app and of its native projects from their drawings in src/pictures: `node tools/pictures.ts`.
 * The pictures are committed, so only who changes a drawing runs this.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { browserOptions } from './browser.ts';

const browser = await chromium.launch(browserOptions());
const page = await browser.newPage();

/** Where the drawing leaves its ground free, so does the picture, unless the picture may have no transparency at all. */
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
// The same sign, small on a wide ground: every screen cuts its own part out of the middle.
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

/** Android draws the sign itself, in whatever size it needs. `side`: how much of the drawing it shows, sign in the middle. */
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

// Launchers cut icons into shapes of their own, which keep only the middle two thirds for sure.
writeVector('sign', 108, 180);
writeVector('ic_stat_onesignal_default', 24, 100);
