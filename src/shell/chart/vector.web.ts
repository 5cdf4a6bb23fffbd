// The browser draws these itself, so the library stays out of its download.
export const Svg = 'svg';
export const Circle = 'circle';
export const Path = 'path';
export const Polyline = 'polyline';
export const Rect = 'rect';
