import { html as svg } from 'hono/html'

export const colour = (hue: number, lightness: number, saturation = 45) => `hsl(${hue} ${saturation}% ${lightness}%)`

/** The largest font size, up to `max`, at which the label fits into `width`. */
export const fit = (label: string, width: number, max: number) => Math.min(max, Math.floor(width / label.length))

/** A name centred on a point. A long one takes two lines, so that it can be read on a thumbnail. */
export function nameAt(x: number, y: number, name: string, width: number, max: number, fill: string) {
  const half = Math.ceil(name.length / 2)
  const lines = name.length > 5 ? [name.slice(0, half), name.slice(half)] : [name]
  const size = fit(lines[0] ?? name, width, max)
  const top = y + size * (lines.length > 1 ? -0.2 : 0.36)
  return svg`<g font-size="${size}" font-weight="700" text-anchor="middle" fill="${fill}">
    ${lines.map((line, at) => svg`<text x="${x}" y="${top + at * size * 1.12}">${line}</text>`)}
  </g>`
}
