import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, normalize } from 'node:path';

const contentTypes: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
};

/** File names with a content hash. Browsers may cache these files for ever. */
const namedByContent = /-[\w-]{8}\.(js|css)$/;

/** Sends a file of the built app. A path without an extension is one of the app's own routes. */
export async function serveFile(folder: string, url: string, response: ServerResponse): Promise<void> {
  const path = normalize(url.split('?')[0]!);
  const file = join(folder, extname(path) ? path : 'index.html');
  try {
    const content = await readFile(file);
    const headers = {
      'Content-Type': contentTypes[extname(file)] ?? 'application/octet-stream',
      'Cache-Control': namedByContent.test(file) ? 'max-age=31536000, immutable' : 'no-cache',
    };
    response.writeHead(200, headers).end(content);
  } catch {
    response.writeHead(404).end(`There is no ${file}. Has the app been built?`);
  }
}
