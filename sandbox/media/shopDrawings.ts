/*
 * Draws the shop's icons, banners, covers and product pictures. Most of them go through
 * `withMotif`, which takes a label made by `motif` apart into a glyph, a hue and lines of text,
 * and gives the drawing a `stamp` function that places the glyph. The bottle takes a plain name
 * instead. The finished set is merged into `drawings`, which is why `Drawing` is imported as a
 * type only: at run time the dependency goes one way.
 */
import { html as svg, raw } from 'hono/html'
import * as lucide from 'lucide-static'
import type { Drawing } from './drawings'
import { colour, fit, nameAt } from './paint'

export type Glyph = Exclude<keyof typeof lucide, 'default'>

/** The label of a picture that has a motif and a hue of its own choosing. */
export const motif = (glyph: Glyph, hue: number, ...lines: string[]) => [glyph, hue, ...lines].join('~')

/** What the cover of a course or a live shows: two to four characters, and a picture for them. */
export type CoverLook = [Glyph, hue: number, words: string]

/** The glyph centred on a point. */
type Stamp = (x: number, y: number, size: number, stroke: string, weight?: number) => unknown

/**
 * Wraps a drawing so that it receives parsed parts instead of the label. `draw` runs anew for each
 * request, with a stamp bound to that label's glyph.
 */
function withMotif(width: number, height: number, draw: (stamp: Stamp, hue: number, lines: string[]) => unknown) {
  // Takes no second parameter: the hue that pictures.ts derives from the whole label is ignored in
  // favour of the one written in it.
  function drawLabel(label: string) {
    const [glyph = '', hue, ...lines] = label.split('~')
    // An unknown glyph falls back to a pill, so a mistyped label still gives a picture.
    const source = Object.hasOwn(lucide, glyph) ? lucide[glyph as Glyph] : lucide.Pill
    // The outer svg tags are stripped to leave the bare shapes, which `raw` keeps from being
    // escaped.
    const paths = raw(String(source).replace(/<\/?svg[^>]*>/g, ''))
    // Lucide glyphs are drawn on a 24 by 24 grid, so the scale is size / 24 and the shift of half
    // the size centres them. The stroke grows along: weight 2 at size 64 is about 5.3 units wide.
    const stamp: Stamp = (x, y, size, stroke, weight = 1.5) => svg`
      <g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 24})" fill="none" stroke="${stroke}"
        stroke-width="${weight}" stroke-linecap="round" stroke-linejoin="round">${paths}</g>`
    // A hue that is missing or not a number becomes 0, which is red.
    return draw(stamp, Number(hue) || 0, lines)
  }
  return { width, height, draw: drawLabel } satisfies Drawing
}

/**
 * Runs from the top left to the bottom right corner. A drawing with two gradients must give the
 * second its own id, or both fills would find the same one.
 */
const gradient = (from: string, to: string, id = 'g') => svg`
  <linearGradient id="${id}" x2="1" y2="1"><stop stop-color="${from}" /><stop offset="1" stop-color="${to}" /></linearGradient>`

/**
 * Drawn around the origin and then moved, so that it turns about its own centre. The coloured path
 * covers the right half.
 */
const capsule = (x: number, y: number, angle: number, fill: string) => svg`
  <g transform="translate(${x} ${y}) rotate(${angle})">
    <rect x="-34" y="-14" width="68" height="28" rx="14" fill="#fff" />
    <path d="M0-14h20a14 14 0 0 1 0 28H0z" fill="${fill}" />
  </g>`

/** Greens look brighter than other hues of the same lightness. */
const glare = (hue: number) => (hue > 80 && hue < 200 ? 13 : 0)

const icon = withMotif(
  120,
  120,
  (stamp, hue) => svg`
    ${gradient(colour(hue + 8, 66 - glare(hue), 74 - glare(hue)), colour(hue - 6, 50 - glare(hue), 64))}
    <rect width="120" height="120" rx="40" fill="url(#g)" />
    <circle cx="76" cy="76" r="24" fill="#fff" opacity=".2" />
    ${stamp(60, 60, 64, '#fff', 2)}`,
)

/**
 * The pill behind the promise is sized by its text, at 25 units per character and 24 of padding on
 * either side: six characters give 198. The title shrinks to stay within 360 units, clear of the
 * discs on the right.
 */
const banner = withMotif(
  690,
  310,
  (stamp, hue, [title = '', subtitle, promise = '']) => svg`
    ${gradient(colour(hue, 27, 58), colour(hue + 14, 47, 58))} ${gradient('#fff', colour(hue, 88, 60), 'disc')}
    <rect width="690" height="310" fill="url(#g)" />
    <path d="M0 262q170-56 350-8t340-34v90H0z" fill="#fff" opacity=".08" />
    <circle cx="540" cy="156" r="176" fill="#fff" opacity=".07" />
    <circle cx="540" cy="156" r="128" fill="#fff" opacity=".11" />
    <circle cx="540" cy="156" r="88" fill="url(#disc)" />
    ${stamp(540, 156, 106, colour(hue, 33, 58))}
    ${capsule(440, 246, -28, '#f2b84b')} ${capsule(636, 66, 38, '#f08a6c')}
    <path d="M428 54h10v13h13v10h-13v13h-10V77h-13V67h13z" fill="#fff" opacity=".55" />
    <text x="44" y="118" font-size="${fit(title, 360, 56)}" font-weight="700" fill="#fff">${title}</text>
    <text x="46" y="168" font-size="27" fill="#fff" opacity=".92">${subtitle}</text>
    <rect x="44" y="202" width="${promise.length * 25 + 48}" height="50" rx="25" fill="#fdebc4" />
    <text x="68" y="236" font-size="25" font-weight="700" fill="#7a4f14">${promise}</text>`,
)

/**
 * The title may reach x = 380 at most, which leaves the speaker's face, from 428 on, uncovered.
 */
const lecture = withMotif(
  640,
  400,
  (stamp, hue, [title = '', speaker]) => svg`
    ${gradient(colour(hue, 95, 70), colour(hue, 82, 58))}
    <rect width="640" height="400" fill="url(#g)" />
    <circle cx="490" cy="250" r="200" fill="#fff" opacity=".4" />
    ${stamp(570, 74, 76, colour(hue, 52, 50))}
    <path d="M360 400q0-140 120-140t120 140z" fill="#fff" />
    <path d="M444 264l36 96 36-96z" fill="${colour(hue, 46, 50)}" />
    <path d="M460 226h40v42l-20 24-20-24z" fill="#eebb98" />
    <ellipse cx="480" cy="186" rx="52" ry="60" fill="#f8d3b6" />
    <path d="M426 192q-14-84 56-82 66 2 52 82-8-38-26-46-36 20-70 14-10 12-12 32z" fill="#3d3633" />
    <path d="M432 272q-22 56 2 76M528 272q20 30 10 58" fill="none" stroke="#56606b" stroke-width="6" />
    <circle cx="438" cy="352" r="11" fill="#8b96a3" />
    <text x="40" y="164" font-size="${fit(title, 340, 68)}" font-weight="700" fill="${colour(hue, 26)}">${title}</text>
    <rect x="42" y="194" width="64" height="8" rx="4" fill="${colour(hue, 46, 55)}" />
    <text x="40" y="256" font-size="36" fill="${colour(hue, 32, 30)}">${speaker}</text>`,
)

/** The cover of a course or a live. Lists show it small, so its few words are large. */
const cover = withMotif(
  640,
  360,
  (stamp, hue, [words = '']) => svg`
    ${gradient(colour(hue, 30, 52), colour(hue + 16, 50, 50))}
    <rect width="640" height="360" fill="url(#g)" />
    <circle cx="512" cy="100" r="220" fill="#fff" opacity=".08" />
    <circle cx="512" cy="100" r="150" fill="#fff" opacity=".1" />
    <circle cx="512" cy="100" r="74" fill="#fff" opacity=".94" />
    ${stamp(512, 100, 92, colour(hue, 36, 55))}
    <text x="70" y="306" font-size="${fit(words, 480, 120)}" font-weight="700" fill="#fff">${words}</text>`,
)

/** An article's picture, or a consumer product with its name. */
const scene = (width: number, height: number) =>
  withMotif(width, height, (stamp, hue, [caption]) => {
    // A caption pushes the motif up to make room below: at a height of 600 its centre moves from
    // 300 to 264, and the caption sits at 522. Without one, a single blank stands in when the font
    // size is worked out, as there is no length to divide by.
    const [x, y] = [width / 2, height * (caption ? 0.44 : 0.5)]
    return svg`
      ${gradient(colour(hue, 95, 70), colour(hue + 12, 84, 60))}
      <rect width="${width}" height="${height}" fill="url(#g)" />
      <circle cx="${width * 0.9}" cy="${height * 0.1}" r="${height * 0.3}" fill="#fff" opacity=".35" />
      <circle cx="${width * 0.06}" cy="${height}" r="${height * 0.34}" fill="${colour(hue, 70, 55)}" opacity=".3" />
      <circle cx="${x}" cy="${y}" r="${height * 0.3}" fill="#fff" opacity=".9" />
      ${stamp(x, y, height * 0.36, colour(hue, 42, 55))}
      <text x="${x}" y="${height * 0.87}" font-size="${fit(caption ?? ' ', width * 0.8, 46)}" font-weight="700"
        text-anchor="middle" fill="${colour(hue, 26)}">${caption}</text>`
  })

const bottle: Drawing = {
  width: 600,
  height: 600,
  // The label is the name itself and the hue comes from pictures.ts. The name is centred on the
  // white band, between 250 and 446.
  draw: (label, hue) => svg`
    <rect width="600" height="600" fill="${colour(hue, 96)}" />
    <ellipse cx="300" cy="520" rx="170" ry="16" fill="#000" opacity=".08" />
    <rect x="232" y="130" width="136" height="50" fill="${colour(hue, 30)}" />
    <rect x="160" y="164" width="280" height="356" rx="48" fill="${colour(hue, 38)}" />
    <rect x="212" y="80" width="176" height="66" rx="12" fill="${colour(hue, 82, 30)}" />
    <rect x="160" y="250" width="280" height="196" fill="#fff" />
    <path d="M160 410q80-34 150-8t130-10v54H160z" fill="${colour(hue, 62, 60)}" />
    <rect x="182" y="188" width="14" height="46" rx="7" fill="#fff" opacity=".3" />
    ${nameAt(300, 322, label, 250, 62, colour(hue, 28))}
    ${capsule(470, 506, -16, colour(hue, 55, 60))}`,
}

/**
 * Articles and goods share one composition, whose measures are fractions of the canvas, so it fits
 * both shapes.
 */
export const shopDrawings = { icon, banner, cover, lecture, bottle, article: scene(480, 360), goods: scene(600, 600) }
