export interface PosterData {
  cover?: string
  name?: string
  /** The address of a code's picture when `qrAsSunCodeImage` is set, else the text to draw as a QR code. */
  qrUrl?: string
  qrAsSunCodeImage?: boolean
}

export interface Size {
  width: number
  height: number
}

export interface Frame extends Size {
  left: number
  top: number
}

export interface TextElement extends Omit<Frame, 'height'> {
  kind: 'text'
  text: string
  color: string
  size: number
  lineHeight: number
  maxLines: number
}

export type QrElement = Frame & { kind: 'qr'; text: string; level?: 'L' | 'M' }

export type PosterElement =
  | TextElement
  | QrElement
  /** Its middle fills the frame; `size` is its own. */
  | (Frame & { kind: 'picture'; src: string; size?: Size; radius?: number })
  | (Frame & { kind: 'box'; fill: string; radius?: number })

export interface Poster extends Size {
  /** Drawn in order, on white. */
  elements: PosterElement[]
}

export const POSTER_SIZE = { width: 750, height: 800 }
export const COVER_SIZE = { width: 700, height: 416 }

const square = (left: number, top: number, side: number): Frame => ({ left, top, width: side, height: side })

function callToAction(entrance: string) {
  if (entrance === 'order') return '长按识别即可查看订单'
  return entrance === 'download' ? '长按识别即可下载安装' : '请长按识别二维码'
}

/** A cover over a title, a call to action and a code. */
export function describeCoverPoster({ cover, name = '', qrUrl = '', qrAsSunCodeImage }: PosterData, entrance = '') {
  const text = { kind: 'text', left: 25, lineHeight: 52 } as const
  const code = square(516, 520, 193)
  const elements: PosterElement[] = [
    { ...text, text: name, top: 528, width: 450, color: '#333', size: 38, maxLines: 3 },
    { ...text, text: callToAction(entrance), top: 708, width: 470, color: '#E02020', size: 46, maxLines: 1 },
    { kind: 'box', ...square(499, 503, 226), radius: 10, fill: '#ededed' },
    { kind: 'box', ...square(501, 505, 222), radius: 10, fill: '#fff' },
    qrAsSunCodeImage ? { kind: 'picture', src: qrUrl, ...code, radius: 8 } : { kind: 'qr', text: qrUrl, ...code },
  ]
  if (cover) elements.unshift({ kind: 'picture', src: cover, left: 25, top: 30, ...COVER_SIZE, radius: 12 })
  return { ...POSTER_SIZE, elements }
}

/** Where the designers of the share backgrounds leave room for the code. */
export const codeFrameOn = ({ width, height }: Size) => square(width / 2 - 90, height / 2 - 10, 180)

/** A code on a finished background. */
export function describeCodePoster(background: Size & { path: string }, code: string): Poster {
  const { width, height, path } = background
  const elements: PosterElement[] = [
    { kind: 'picture', src: path, left: 0, top: 0, width, height },
    { kind: 'picture', src: code, ...codeFrameOn(background) },
  ]
  return { width, height, elements }
}
