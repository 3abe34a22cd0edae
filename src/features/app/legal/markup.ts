import { settings } from '@/common/settings'
import type { LegalPiece } from './legalText'

const BLANKS = new Map(Object.entries({ app: settings.appName, ...settings.operator }))

const LINE_KINDS = [
  { mark: /^## /, shownAs: '', style: 'h2-text' },
  { mark: /^### /, shownAs: '', style: 'h3-text' },
  { mark: /^- /, shownAs: '• ', style: 'list-line' },
  { mark: /^\d+\. /, shownAs: '$&', style: 'list-line' },
]

const fillBlanks = (text: string) => text.replace(/\{(\w+)\}/g, (blank, name: string) => BLANKS.get(name) ?? blank)

const toRun = (text: string, place: number): LegalPiece => ({
  block: false,
  style: place % 2 ? 'strong-text' : '',
  text: fillBlanks(text),
  pieces: [],
})

function toBlock(line: string): LegalPiece {
  const kind = LINE_KINDS.find(({ mark }) => mark.test(line))
  const text = kind ? line.replace(kind.mark, kind.shownAs) : line
  return { block: true, style: kind?.style ?? 'p-text', text: '', pieces: text.split('**').map(toRun) }
}

/**
 * Reads a text that ships with the app: one block a line, with Markdown's headings, lists and bold runs.
 * "{app}" stands for the app's name, and "{company}" and the like for the operator's settings.
 */
export const parseLegalMarkup = (markup: string) => markup.split(/\r?\n/).filter(Boolean).map(toBlock)
