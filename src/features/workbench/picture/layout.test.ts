/*
 * Checks the positions that `layOutPrescription` computes and the texts that it masks or wraps,
 * without a canvas. The measure gives each character a width equal to its font size, so line
 * breaks can be worked out by hand: a width of 280 at size 11 holds 25 characters.
 */
import { expect, test } from 'vitest'
import { layOutPrescription, missingText, type Prescription } from './layout'

const row = { name: '缬沙坦胶囊', spec: '80mg', count: 2, dosage: '每日一次' }

const sample: Prescription = {
  id: '7',
  date: '2026-03-01',
  hospital: '栖禾医院',
  qcc: '110',
  rank: '主任医师',
  isRx: false,
  patient: { name: '李秀英', sex: '女', age: 68, phone: '13800000001', id_card: '33010219580312002X' },
  diagnosis: '高血压',
  rows: [row],
  advice: '低盐饮食',
}

/** Lays out with square characters. */
function layOut(changes: Partial<Prescription> = {}) {
  const { height, marks } = layOutPrescription({ ...sample, ...changes }, (text, { size }) => [...text].length * size)
  const texts = marks.flatMap((mark) => (mark.kind === 'text' ? mark : []))
  const boxOf = (name: string) =>
    marks.flatMap((mark) => (mark.kind === 'picture' && mark.name === name ? mark.box : []))
  return { height, texts, boxOf, find: (start: string) => texts.find(({ text }) => text.startsWith(start)) }
}

test('the footer, the signature and the seal follow the body', () => {
  const { height, boxOf, find } = layOut()
  // The body starts at 136 and a heading is drawn 10 lower, at 146. It takes 30, so the diagnosis
  // stands at 166 and the next heading at 196. The row's name follows at 216, its dosage 14 below,
  // and the advice at 280.
  expect([find('诊')?.y, find('R：')?.y, find('缬')?.y, find('用法')?.y, find('低盐')?.y]).toEqual([
    146, 196, 216, 230, 280,
  ])
  // One line of advice ends the body at 280 + 20 = 300, and 207 are added below it.
  expect(height).toBe(507)
  expect(['footer', 'signature', 'seal'].map(boxOf)).toEqual([
    [0, 296.25, 383, 236],
    [75, 315, 50, 30],
    [260, 185, 110, 113],
  ])
  expect(find('138')?.text).toBe('138****0001')
  expect(find('330')).toBeUndefined()
})

// The last column is the growth over 507. Two sentences of dosage add two lines of 11, because the
// break after the final "。" leaves an empty third line. Three lines of advice add 2 * 20, the
// reserved height, although they are drawn 16 apart.
test.each<[string, Partial<Prescription>, number]>([
  ['an ID number', { isRx: true }, 30],
  ['two sentences of dosage', { rows: [{ ...row, dosage: '一次。两次。' }] }, 22],
  ['a name of two lines', { rows: [{ ...row, name: '药'.repeat(17) }] }, 13],
  ['a diagnosis of two paragraphs', { diagnosis: '高血压\n冠心病' }, 15],
  ['advice of three lines', { advice: '嘱'.repeat(51) }, 40],
])('the picture grows for %s', (_, changes, more) => {
  expect(layOut(changes).height).toBe(507 + more)
})

test('wrapping loses no character and cuts no emoji', () => {
  const lines = layOut({ advice: '💊'.repeat(26) }).texts.filter(({ text }) => text.includes('💊'))
  expect(lines.map(({ text, y }) => [[...text].length, y])).toEqual([
    [25, 280],
    [1, 296],
  ])
})

test('the ID number is masked, and long names move the title and the spec', () => {
  expect(layOut({ isRx: true }).find('330')?.text).toBe('330102********002X')
  expect([19, 20].map((length) => layOut({ hospital: '院'.repeat(length) }).find('院')?.size)).toEqual([16, 14])
  // Below 15 characters the name counts 12 each: 25 + 14 * 12 + 15 = 208. From 15 on it counts as
  // 180, which gives 220.
  const specOf = (length: number) => layOut({ rows: [{ ...row, name: '药'.repeat(length) }] }).find('80mg *2')?.x
  expect([14, 15, 30].map(specOf)).toEqual([208, 220, 220])
})

test('the first missing dosage is named before missing advice', () => {
  const rows = [row, { ...row, name: '黄芪', dosage: '' }, { ...row, dosage: '' }]
  expect(missingText({ ...sample, rows, advice: '' })).toBe('请补充黄芪的用法用量')
  expect(missingText({ ...sample, advice: ' ' })).toBe('请填写医嘱')
  expect(missingText(sample)).toBeUndefined()
})
