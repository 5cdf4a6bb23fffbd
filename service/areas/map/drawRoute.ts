import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

import type { VectorTileFeature } from '@mapbox/vector-tile';

type Point = readonly [number, number];

const SIZE = { width: 400, height: 250 };
/** Drawn for screens with two dots to a point. */
const DOTS = 2;
const MARGIN = 36;
const ATTRIBUTION = '© OpenStreetMap contributors';

/** What lies below comes first. In the colours of the live map. */
const GROUND = '#0f1216';
const AREAS = { green: '#12241a', water: '#0d1e33' };
const ROADS = {
  path: { color: '#232830', width: 0.5 },
  street: { color: '#232830', width: 1 },
  main: { color: '#232830', width: 2 },
  highway: { color: '#333a45', width: 2.6 },
};
type Layer = keyof typeof AREAS | keyof typeof ROADS;

/** From 0 to 1 over the whole earth, as all web maps count. */
const onMap = ([latitude, longitude]: Point): Point => [
  (longitude + 180) / 360,
  (1 - Math.asinh(Math.tan((latitude * Math.PI) / 180)) / Math.PI) / 2,
];

/** Where the whole way fits in: the size of the earth in points, and what stands at the left and upper edge. */
function frame(way: Point[]) {
  const [xs, ys] = [way.map(([x]) => x), way.map(([, y]) => y)];
  const [left, right, top, bottom] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
  const fits = (room: number, length: number) => (room - 2 * MARGIN) / Math.max(length, 1e-6);
  const earth = Math.min(fits(SIZE.width, right - left), fits(SIZE.height, bottom - top));
  return { earth, x: (left + right) / 2 - SIZE.width / 2 / earth, y: (top + bottom) / 2 - SIZE.height / 2 / earth };
}

/** More of them than this lie in no city, but in half a continent that somebody flew over. */
const MOST_TILES = 64;

function tilesIn(left: number, top: number, perPoint: number): Point[] {
  const [columns, rows] = [1 + Math.ceil(SIZE.width * perPoint), 1 + Math.ceil(SIZE.height * perPoint)];
  if (columns * rows > MOST_TILES) return [];
  return Array.from({ length: columns * rows }, (_, index) => [
    Math.floor(left) + (index % columns),
    Math.floor(top) + Math.floor(index / columns),
  ]);
}

const toPath = (rings: Point[][]) =>
  rings.map((ring) => `M${ring.map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L')}`).join('');

/** A run's way on the map, as PNG. Where there are no tiles, the way stands on the dark ground. */
export async function drawRoute(route: readonly Point[], accent: string): Promise<Buffer> {
  const way = route.map(onMap);
  const { earth, x: left, y: top } = frame(way);
  const zoom = Math.log2(earth / 512);
  const tileZoom = Math.max(10, Math.min(13, Math.round(zoom)));
  const tiles = 2 ** tileZoom;

  const paths: Record<Layer, string[]> = { green: [], water: [], path: [], street: [], main: [], highway: [] };
  for (const [x, y] of tilesIn(left * tiles, top * tiles, tiles / earth)) {
    for (const { feature, layer } of await readTile(`${tileZoom}/${x}/${y}.mvt`)) {
      const place = (offset: number, tile: number, start: number) =>
        ((tile + offset / feature.extent) / tiles - start) * earth;
      const rings = feature.loadGeometry();
      paths[layer].push(toPath(rings.map((ring) => ring.map((p) => [place(p.x, x, left), place(p.y, y, top)]))));
    }
  }

  const line = toPath([way.map(([x, y]) => [(x - left) * earth, (y - top) * earth])]);
  const roadScale = 2 ** ((zoom - 13) / 1.5);
  const svg = [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE.width}" height="${SIZE.height}" fill="none" stroke-linecap="round" stroke-linejoin="round">`,
    `<rect width="100%" height="100%" fill="${GROUND}"/>`,
    ...entries(AREAS).flatMap(([name, color]) => paths[name].map((path) => `<path fill="${color}" d="${path}Z"/>`)),
    ...entries(ROADS).map(
      ([name, { color, width }]) =>
        `<path stroke="${color}" stroke-width="${(width * roadScale).toFixed(2)}" d="${paths[name].join('')}"/>`,
    ),
    `<path d="${line}" stroke="${accent}" stroke-opacity=".23" stroke-width="10"/>`,
    `<path d="${line}" stroke="${accent}" stroke-width="4"/>`,
    `<text x="${SIZE.width - 6}" y="${SIZE.height - 6}" text-anchor="end" font-size="9" fill="#8b929c">${ATTRIBUTION}</text>`,
    '</svg>',
  ].join('');

  const { renderAsync } = await import('@resvg/resvg-js');
  const image = await renderAsync(svg, {
    fitTo: { mode: 'zoom', value: DOTS },
    // The app's own, since a computer may have none.
    font: { loadSystemFonts: false, fontFiles: [FONT], defaultFontFamily: 'Barlow Semi Condensed' },
  });
  return image.asPng();
}

const FONT = require.resolve('@expo-google-fonts/barlow-semi-condensed/500Medium/BarlowSemiCondensed_500Medium.ttf');

const entries = <Key extends string, Value>(record: Record<Key, Value>) => Object.entries(record) as [Key, Value][];

async function readTile(name: string): Promise<{ layer: Layer; feature: VectorTileFeature }[]> {
  const bytes = await readFile(join(__dirname, 'tiles', name)).catch(() => undefined);
  if (!bytes) return [];
  // Loaded only here: most starts of the service never draw.
  const [{ VectorTile }, { default: Pbf }] = await Promise.all([import('@mapbox/vector-tile'), import('pbf')]);
  return Object.entries(new VectorTile(new Pbf(bytes)).layers).flatMap(([name, layer]) =>
    Array.from({ length: layer.length }, (_, index) => {
      const feature = layer.feature(index);
      return { feature, layer: (name === 'road' ? feature.properties.kind : name) as Layer };
    }),
  );
}
