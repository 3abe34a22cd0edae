/** An icon's SVG source without its line breaks, which would count as text of the page. */
export function iconDrawing(svg: string, filled = false): string {
  const compact = svg.replace(/\s+(?=<|$)/g, '')
  return filled ? compact.replace('fill="none"', 'fill="currentColor"') : compact
}
