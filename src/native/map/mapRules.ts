/** What the map needs of its library's stylesheet, and the look of what lies on it. */
export const mapRules = `
.maplibregl-map{overflow:hidden;-webkit-tap-highlight-color:transparent}
.maplibregl-canvas{position:absolute;top:0;left:0}
.maplibregl-canvas-container.maplibregl-interactive{cursor:grab;user-select:none}
.maplibregl-canvas-container.maplibregl-interactive:active{cursor:grabbing}
.maplibregl-canvas-container.maplibregl-touch-drag-pan .maplibregl-canvas{touch-action:none}
.maplibregl-marker{position:absolute;top:0;left:0}
.maplibregl-ctrl-bottom-right{position:absolute;right:0;bottom:0;z-index:2}
.maplibregl-ctrl-top-left,.maplibregl-ctrl-top-right,.maplibregl-ctrl-bottom-left,.maplibregl-attrib-empty{display:none}
.maplibregl-ctrl-attrib{padding:2px 8px;font:11px/16px system-ui,sans-serif;text-shadow:0 0 3px var(--ground)}
.maplibregl-ctrl-attrib summary{display:none}
.maplibregl-ctrl-attrib a{color:inherit;text-decoration:none}
.map-mark,.map-position{box-sizing:border-box;border-radius:50%;background:var(--mark)}
.map-mark{width:var(--size);height:var(--size);border:3px solid var(--ground)}
.map-position{width:22px;height:22px;border:4px solid var(--ground);outline:8px solid color-mix(in srgb,var(--mark) 30%,transparent)}
`;
