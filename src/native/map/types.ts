import type { ComponentType } from 'react';

/** Latitude and longitude. */
export type MapPoint = readonly [number, number];

export interface MapRegion {
  south: number;
  west: number;
  north: number;
  east: number;
}

/** How a line is drawn; several strokes lie over each other. */
export interface Stroke {
  color: string;
  width: number;
  opacity?: number;
}

export interface MapLine {
  points: readonly MapPoint[];
  strokes: readonly Stroke[];
}

export interface MapMark {
  at: MapPoint;
  color: string;
  title: string;
  /** Points across. */
  size: number;
}

export interface MapViewProps {
  /** Where the map's style is: it says how to draw the map, and where its tiles and their makers' names are. */
  styleAddress: string;
  colors: { ground: string; text: string; position: string };
  /** Where the map opens. */
  region: MapRegion;
  /** Brings all of it into sight, with this much room around it. */
  sight?: { region: MapRegion; margin: number };
  /** Each new point moves to the middle of the map. */
  middle?: MapPoint;
  line: MapLine;
  marks: readonly MapMark[];
  showsPosition: boolean;
  /** The line can be seen. */
  onReady(): void;
}

/** Fills the view that it stands in. */
export type MapView = ComponentType<MapViewProps>;
