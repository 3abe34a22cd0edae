import { maskIdCard } from '@/utils/idCard'
import { asText } from '@/utils/loose'
import { maskPhone } from '@/utils/phone'

/** Pixels to a unit. Every position and size in this file is in units, and a text's y is its baseline. */
export const SCALE = 4
export const WIDTH = 383

export const PLATFORM_NOTICE = '本处方仅限患者在栖禾健康医药平台使用'
const VALIDITY_NOTICE = '注意：医师处方仅开具3日内有效（医师注明除外）'

const INK = '#333'
const BLACK = '#000'
const ADVICE_LINE = 16
/** The height reserved for a line of advice when the picture is sized; more than the line takes. */
const ADVICE_LINE_ALLOWED = 20
const BELOW_BODY = 207

export interface PrescriptionRow {
  name: string
  spec: string
  count: number
  dosage: string
}

export interface Prescription {
  id: string
  date: string
  hospital: string
  patient: { name: string; sex?: string; age?: number; phone?: string; id_card?: string }
  /** A medicine is prescription-only, so the ID number shows. */
  isRx: boolean
  diagnosis: string
  rows: PrescriptionRow[]
  advice: string
  qcc: string
  rank: string
}

export type PictureName = 'header' | 'body' | 'footer' | 'signature' | 'seal'

export interface Font {
  size: number
  bold?: boolean
}

interface TextMark extends Font {
  kind: 'text'
  text: string
  x: number
  y: number
  color: string
}

type Box = [x: number, y: number, width: number, height: number]

export type Mark =
  TextMark | { kind: 'picture'; name: PictureName; box: Box } | { kind: 'rule'; box: Box; color: string }

/** The width of a text, in units. */
export type Measure = (text: string, font: Font) => number

interface Block {
  x: number
  y: number
  maxWidth: number
  size: number
  lineHeight: number
  color?: string
}

const pictureMark = (name: PictureName, ...box: Box): Mark => ({ kind: 'picture', name, box })

/** Collects texts and rules. */
class Pen {
  readonly marks: Mark[] = []

  constructor(readonly measure: Measure) {}

  text(text: string, x: number, y: number, size: number, look: { color?: string; bold?: boolean } = {}) {
    if (text) this.marks.push({ kind: 'text', text, x, y, size, bold: look.bold, color: look.color ?? INK })
  }

  /** Breaks at every line break and wherever the next character would not fit. Returns the last line's y. */
  wrapText(text: string, { x, y, maxWidth, size, lineHeight, color }: Block) {
    const lines = text.split(/\r?\n/).flatMap((paragraph) => {
      const full: string[] = []
      let line = ''
      for (const character of paragraph) {
        if (line && this.measure(line + character, { size }) > maxWidth) {
          full.push(line)
          line = ''
        }
        line += character
      }
      return [...full, line]
    })
    lines.forEach((line, index) => this.text(line, x, y + index * lineHeight, size, { color }))
    return y + (lines.length - 1) * lineHeight
  }
}

function drawHeader(pen: Pen, { hospital, date, id, patient }: Prescription) {
  const title = `${hospital} 电子处方`
  const font = { size: hospital.length > 19 ? 14 : 16, bold: true }
  pen.text(title, (WIDTH - pen.measure(title, font)) / 2, 30, font.size, font)
  pen.text(date, 282, 73, 12)
  pen.text(id, 77, 73, 12)
  pen.text(patient.name, 50, 102, 11)
  pen.text(asText(patient.sex), 170, 102, 11)
  pen.text(asText(patient.age), 234, 102, 11)
  pen.text(maskPhone(patient.phone), 302, 102, 11)
}

// The next three draw from `y` downwards and return the y at which the next part starts.

function drawIdNumber(pen: Pen, idCard: string | undefined, y: number) {
  pen.text('身份证号：', 16, y, 12)
  pen.text(maskIdCard(idCard), 76, y, 12)
  pen.marks.push({ kind: 'rule', box: [11, y + 10, WIDTH - 22, 3 / SCALE], color: INK })
  return y + 30
}

function drawHeading(pen: Pen, heading: string, y: number) {
  pen.text(heading, 25, y + 10, 16)
  return y + 30
}

function drawRow(pen: Pen, { name, spec, count, dosage }: PrescriptionRow, y: number) {
  const nameEnd = pen.wrapText(name, { x: 25, y, maxWidth: 180, size: 11, lineHeight: 13, color: BLACK })
  const nameWidth = name.length < 15 ? name.length * 12 : 180
  pen.text(`${spec} *${count}`, 25 + nameWidth + 15, y, 11, { color: BLACK })

  const sentences = `用法用量： ${dosage}`.replace(/。/g, '。\n')
  return pen.wrapText(sentences, { x: 25, y: nameEnd + 14, maxWidth: 320, size: 10, lineHeight: 11 }) + 20
}

function drawBody(pen: Pen, { isRx, patient, diagnosis, rows, advice }: Prescription) {
  let y = isRx ? drawIdNumber(pen, patient.id_card, 136) : 136
  y = drawHeading(pen, '诊    断：', y)
  y = pen.wrapText(diagnosis, { x: 50, y, maxWidth: 310, size: 13, lineHeight: 15 }) + 20
  y = drawHeading(pen, 'R：', y)
  for (const row of rows) y = drawRow(pen, row, y)
  y = drawHeading(pen, '医    嘱：', y)

  const lastLine = pen.wrapText(advice, { x: 50, y, maxWidth: 280, size: 11, lineHeight: ADVICE_LINE })
  return { end: lastLine + 20, allowedEnd: y + ((lastLine - y) / ADVICE_LINE) * ADVICE_LINE_ALLOWED + 20 }
}

function drawFooter(pen: Pen, { qcc, rank }: Prescription, top: number) {
  const write = (text: string, x: number, down: number, maxWidth: number) =>
    pen.wrapText(text, { x, y: top + down, maxWidth, size: 12, lineHeight: 20 })

  pen.marks.push(pictureMark('signature', 75, top + 15, 50, 30), pictureMark('seal', 260, top - 115, 110, 113))
  write(qcc, 215, 35, 200)
  write(rank, 77, 83, 120)
  write(PLATFORM_NOTICE, 13, 135, 280)
  write(VALIDITY_NOTICE, 13, 175, 280)
}

/** The height of the picture and everything on it, from back to front. The backgrounds carry the fixed labels. */
export function layOutPrescription(prescription: Prescription, measure: Measure) {
  const pen = new Pen(measure)
  drawHeader(pen, prescription)
  const { end, allowedEnd } = drawBody(pen, prescription)
  drawFooter(pen, prescription, end)

  const backgrounds = [
    pictureMark('header', 0, 0, WIDTH, 126),
    pictureMark('body', 0, 125, WIDTH, allowedEnd - 125),
    pictureMark('footer', 0, end - 15 / SCALE, WIDTH, 236),
  ]
  return { height: allowedEnd + BELOW_BODY, marks: [...backgrounds, ...pen.marks] }
}

/** What the doctor must still write before the picture can be drawn. */
export function missingText({ rows, advice }: Prescription) {
  const bare = rows.find((row) => !row.dosage.trim())
  if (bare) return `请补充${bare.name}的用法用量`
  return advice.trim() ? undefined : '请填写医嘱'
}
