/** Turns an icon's SVG source into a CSS `url()`, to be used as a mask over `currentColor`. */
export function iconMask(svg: string, filled = false): string {
  const compact = svg.replace(/\s+/g, ' ').trim()
  const source = filled ? compact.replace('fill="none"', 'fill="currentColor"') : compact
  return `url("data:image/svg+xml,${encodeURIComponent(source)}")`
}
