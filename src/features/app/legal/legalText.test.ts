/*
 * Checks toLegalBlocks by flattening its tree of pieces into one string, so that nesting, style
 * and text of a case fit in a single literal.
 */
import { expect, it } from 'vitest'
import type { LegalContentNode } from '@/api/types/legal'
import { toLegalBlocks, type LegalPiece } from './legalText'

/** Blocks in brackets, styles before a colon. */
function outline({ block, style, text, pieces }: LegalPiece): string {
  const content = (style && `${style}:`) + text + pieces.map(outline).join('')
  return block ? `[${content}]` : content
}

const node = (type: string, style: string, text: string, ...children: LegalContentNode[]) => ({
  type,
  class: style,
  text,
  children,
})

// In the first row a text node becomes a block with its children inline, and 深, two levels down,
// is dropped. Under a view, grandchildren still appear and take their parent's class if they have
// none.
it.each([
  [node('text', '', '甲', node('view', 'strong-text', '乙', node('text', '', '深'))), '[甲strong-text:乙]'],
  [
    node('view', 'h2-text', '甲', node('view', 'li-item', '乙', node('text', '', '丙', node('text', '', '深')))),
    '[[h2-text:甲][li-item:乙][li-item:丙]]',
  ],
  [node('view', 'ol-list', '', node('view', 'li-item', '乙')), '[ol-list:[][li-item:乙]]'],
  [node('view', 'uni-mask', '甲', node('image', '', '乙')), '[[甲]]'],
  [node('script', '', '甲'), ''],
])('lays out node %#', (given, expected) => expect(toLegalBlocks([given]).map(outline).join('')).toBe(expected))
