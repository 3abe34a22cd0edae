/*
 * Holds the drawings from which the sandbox makes its pictures, each a fixed canvas and a function
 * that fills it from a label. The functions return only the inside of the SVG; pictures.ts looks a
 * drawing up by its key, works out a hue and adds the outer element. Labels go through the `html`
 * template, which escapes them. Drawings that stand for paper or a stamp have fixed colours and
 * ignore the hue.
 */
import { html as svg } from 'hono/html'
import { colour, fit, nameAt } from './paint'
import { shopDrawings } from './shopDrawings'

export interface Drawing {
  /**
   * Also the size of the viewBox, so the coordinates in `draw` run from 0 to this width.
   */
  width: number
  height: number
  /** The inside of the SVG, for a label and the hue that the label gives. */
  draw(label: string, hue: number): unknown
}

const avatar: Drawing = {
  width: 160,
  height: 160,
  // Spreading splits the label by code point, so a first character outside the basic plane is not
  // cut in half.
  draw: (label, hue) => svg`
    <rect width="160" height="160" fill="${colour(hue, 52, 35)}" />
    <text x="80" y="106" font-size="72" text-anchor="middle" fill="#fff">${[...label][0]}</text>`,
}

/** A medicine's carton. */
const product: Drawing = {
  width: 600,
  height: 600,
  // The name is centred on x = 278, the middle of the white front, which runs from 70 to 486.
  draw: (label, hue) => svg`
    <rect width="600" height="600" fill="${colour(hue, 96)}" />
    <ellipse cx="300" cy="462" rx="240" ry="18" fill="#000" opacity=".08" />
    <path d="M70 190l44-40h416l-44 40z" fill="${colour(hue, 88)}" />
    <path d="M486 190l44-40v264l-44 42z" fill="${colour(hue, 38)}" />
    <rect x="70" y="190" width="416" height="266" fill="#fff" />
    <path d="M70 414q130-52 230-10t186-14v66H70z" fill="${colour(hue, 48, 55)}" />
    <path d="M96 200h10v11h11v10h-11v11H96v-11H85v-10h11z" fill="${colour(hue, 48, 55)}" />
    ${nameAt(278, 306, label, 370, 76, colour(hue, 28))}`,
}

/** A doctor's prescription sheet for the diagnosis in the label. */
const prescription: Drawing = {
  width: 600,
  height: 840,
  draw: (label) => svg`
    <rect width="600" height="840" fill="#fffefb" />
    <path d="M40 170h520M40 250h520M40 720h520" stroke="#999" />
    <g font-size="24" fill="#333">
      <text x="300" y="76" font-size="34" font-weight="700" text-anchor="middle">栖禾互联网医院</text>
      <text x="300" y="130" font-size="30" text-anchor="middle">电子处方笺</text>
      <text x="40" y="220">临床诊断：${label}</text>
      <text x="40" y="320" font-size="44" font-weight="700">Rp.</text>
      <text x="70" y="380">药品及用量见订单，请遵医嘱服用。</text>
      <text x="40" y="775">本处方当日有效</text>
    </g>
    <circle cx="470" cy="700" r="76" fill="none" stroke="#d33" stroke-width="5" />
    <text x="470" y="708" font-size="24" text-anchor="middle" fill="#d33">处方专用章</text>`,
}

const signature: Drawing = {
  width: 200,
  height: 120,
  // The font shrinks to keep the name within 170 of the 200 units: two characters get the full 64,
  // four get 42.
  draw: (label) => svg`
    <g transform="rotate(-5 100 60) skewX(-14)" fill="#16245c">
      <text x="116" y="78" font-size="${fit(label, 170, 64)}" font-family="cursive, serif" text-anchor="middle">${label}</text>
      <path d="M40 100q80-16 170-6q-90-4-170 9z" />
    </g>`,
}

/** The prescription seal of the hospital in the label. */
const seal: Drawing = {
  width: 440,
  height: 452,
  // The path runs clockwise over the top and only carries the text, which finds it by its id. The
  // font size is fixed: seven Chinese characters take about 476 of the arc's 542 units.
  draw: (label) => svg`
    <g fill="#d8232a" font-weight="700" text-anchor="middle" opacity=".8">
      <circle cx="220" cy="226" r="186" fill="none" stroke="#d8232a" stroke-width="10" />
      <path id="arc" d="M107 291a130 130 0 1 1 226 0" fill="none" />
      <text font-size="50" letter-spacing="18"><textPath href="#arc" startOffset="51%">${label}</textPath></text>
      <path d="M220 166l14 41h43l-35 26 13 42-35-26-35 26 13-42-35-26h43z" />
      <text x="220" y="346" font-size="40">处方专用章</text>
    </g>`,
}

/** A licence; the label is its title, a blank and its holder. */
const licence: Drawing = {
  width: 840,
  height: 594,
  draw(label, hue) {
    // Only the first two parts count, so a holder's name must not contain a blank: "A B C" gives
    // title A and holder B.
    const [title = '', holder] = label.split(' ')
    return svg`
      <rect width="840" height="594" fill="#fffdf4" />
      <g fill="none" stroke="${colour(hue, 55)}">
        <rect x="22" y="22" width="796" height="550" stroke-width="12" /><rect x="44" y="44" width="752" height="506" />
      </g>
      <text x="420" y="160" font-size="${fit(title, 620, 64)}" font-weight="700" text-anchor="middle"
        fill="#8a6a1c">${title}</text>
      <text x="100" y="262" font-size="28" fill="#333">名称：${holder}</text>
      <path d="M100 320h520M100 372h440M100 424h360" stroke="#ddd8c4" stroke-width="14" />
      <circle cx="670" cy="440" r="72" fill="none" stroke="#d33" stroke-width="5" />
      <text x="670" y="452" font-size="34" text-anchor="middle" fill="#d33">样张</text>`
  },
}

/**
 * The keys are the kinds in picture addresses, so an entry added here can be requested at once.
 * The shop's drawings come last and would replace one of the same name.
 */
export const drawings = { avatar, licence, prescription, product, seal, signature, ...shopDrawings }

export type PictureKind = keyof typeof drawings
