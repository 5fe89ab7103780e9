/**
 * Makes the pictures of the app from their drawings in src/pictures: `node tools/pictures.ts`. Needs rsvg-convert
 * (Debian: librsvg2-bin). The pictures are committed, so only who changes a drawing runs this.
 */
import { execFileSync } from 'node:child_process';
import { readdirSync } from 'node:fs';

function draw(drawing: string, picture: string, width: number): void {
  const output = `src/assets/${picture}.png`;
  execFileSync('rsvg-convert', ['--width', String(width), '--output', output, `src/pictures/${drawing}.svg`]);
}

for (const folder of ['home', 'line-types']) {
  for (const file of readdirSync(`src/pictures/${folder}`)) {
    const picture = `${folder}/${file.replace('.svg', '')}`;
    draw(picture, `img/${picture}`, 144);
  }
}

draw('brimley-light', 'img/brimley-light', 768);
draw('brimley-dark', 'img/brimley-dark', 768);
draw('notfound', 'img/notfound', 384);
draw('appicon', 'img/appicon', 512);
draw('favicon', 'icon/favicon', 64);
