import xss, { getDefaultWhiteList } from 'xss'
import { parseServerTime } from '@/utils/date'
import { asText } from '@/utils/loose'

/** `rich-text` knows none of these, and freezes the app over one that has no parent. */
const UNKNOWN_TAGS = ['area', 'audio', 'details', 'figcaption', 'figure', 'kbd', 'strike', 'summary', 'video']

const STYLED_TAGS = Object.fromEntries(
  Object.entries(getDefaultWhiteList())
    .filter(([tag]) => !UNKNOWN_TAGS.includes(tag))
    .map(([tag, attributes = []]) => [tag, [...attributes, 'style']]),
)

const CELL = 'padding:6px 8px;border:1px solid #d2c8ba;'
const HEADING = 'margin:20px 0 8px;font-size:18px;'

// `rich-text` takes no style sheet, so each tag carries its looks. An article's own styles follow and win.
const LOOKS: Record<string, string> = {
  p: 'margin:0 0 12px;',
  h2: HEADING,
  h3: HEADING,
  ol: 'margin:0 0 12px;padding-left:24px;',
  ul: 'margin:0 0 12px;padding-left:24px;',
  table: 'margin-bottom:12px;border-collapse:collapse;',
  th: `${CELL}background:#f3efe9;`,
  td: CELL,
}

// These come last, so that nothing is wider than the phone.
const FITS: Record<string, string> = {
  img: 'height:auto;',
  table: 'width:100%;table-layout:fixed;',
  pre: 'white-space:pre-wrap;',
}

/** For HTML that `xss` has written: there every "<", ">" and quote that is no markup is escaped. */
const fitToPhone = (html: string) =>
  html.replace(/<(\w+)([^>]*)>/g, (_, tag: string, attributes: string) => {
    const all: string[] = attributes.match(/ [\w-]+(="[^"]*")?/g) ?? []
    const own = all.find((attribute) => attribute.startsWith(' style="'))?.split('"')[1] ?? ''
    const others = all.filter((attribute) => !attribute.startsWith(' style')).join('')
    return `<${tag} style="${LOOKS[tag] ?? ''}${own}${FITS[tag] ?? ''}max-width:100%;box-sizing:border-box;"${others}>`
  })

/** An article's text with its formatting, tables and pictures, and with nothing that can run. */
export const articleHtml = (content: unknown) =>
  fitToPhone(
    xss(asText(content), { whiteList: STYLED_TAGS, stripIgnoreTag: true, stripIgnoreTagBody: ['script', 'style'] }),
  )

/** "2025年03月05日16:07" in UTC, wherever the phone is; "" for no date. */
export function articleDate(created: unknown) {
  const time = parseServerTime(created)
  return time === undefined ? '' : new Date(time).toISOString().replace(/^(.+)-(..)-(..)T(.{5}).*/, '$1年$2月$3日$4')
}
