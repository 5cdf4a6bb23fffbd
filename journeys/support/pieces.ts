import type { Page } from '@playwright/test';
import { build } from 'esbuild';

/**
 * Opens a page of its own from journeys/pieces/: for pieces of the shell that have to work together in a real browser,
 * although no screen brings them together yet.
 */
export async function openPiece(page: Page, name: string): Promise<void> {
  const { outputFiles } = await build({
    entryPoints: [`journeys/pieces/${name}.tsx`],
    write: false,
    bundle: true,
    jsx: 'automatic',
    alias: { 'react-native': 'react-native-web' },
    resolveExtensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.js', '.json'],
    loader: { '.js': 'jsx', '.ttf': 'dataurl', '.woff2': 'dataurl', '.png': 'dataurl' },
    define: { __DEV__: 'false', global: 'window', 'process.env': '{}', 'process.env.NODE_ENV': '"production"' },
    logLevel: 'error',
  });
  const html =
    '<!doctype html><html lang="en"><body><div id="root"></div><script src="/piece.js"></script></body></html>';
  await page.route('/piece', (route) => route.fulfill({ contentType: 'text/html', body: html }));
  await page.route('/piece.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: outputFiles[0]?.text ?? '' }),
  );
  await page.goto('/piece');
}
