import type { LegalContentNode } from '@/api/types/legal'
import { apiRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { asList, asText, isRecord } from '@/utils/loose'

/** A run of text, or a block, which may hold further pieces. */
export interface LegalPiece {
  block: boolean
  style: string
  text: string
  pieces: LegalPiece[]
}

/** These styles shape everything in their node, the others only its own text. */
const CONTAINER_STYLES = ['ol-list', 'ul-list', 'user']

/** The only classes that the server's nodes may use. Any other could pick up a rule of the app and cover the buttons. */
const STYLES = [...CONTAINER_STYLES, 'p-text', 'h2-text', 'h3-text', 'li-item', 'strong-text', 'no-strong-text']

export async function fetchLegalText(kind: number) {
  const { data } = await apiRequest('getPrivacyPolicyAndUserAgreement', { type: kind, app_name: settings.appName })
  return asList(data)
}

const styleOf = (name?: string) => STYLES.find((style) => style === name) ?? ''
const childrenOf = (node: LegalContentNode) => asList(node.children).filter((child) => isRecord(child))
const isShown = (node: LegalContentNode) => isRecord(node) && (node.type === 'text' || node.type === 'view')
const group = (pieces: LegalPiece[], style = ''): LegalPiece => ({ block: true, style, text: '', pieces })

function pieceOf(node: LegalContentNode, inherited?: string): LegalPiece {
  return { block: node.type === 'view', style: styleOf(node.class || inherited), text: asText(node.text), pieces: [] }
}

function withGrandchildren(child: LegalContentNode) {
  const below = childrenOf(child).filter(isShown)
  return below.length ? [pieceOf(child), group(below.map((node) => pieceOf(node, child.class)))] : [pieceOf(child)]
}

function toBlock(node: LegalContentNode) {
  const own = pieceOf(node)
  if (!own.block) return group([own, ...childrenOf(node).map((child) => ({ ...pieceOf(child), block: false }))])

  const below = childrenOf(node).filter(isShown).flatMap(withGrandchildren)
  return CONTAINER_STYLES.includes(own.style)
    ? group([{ ...own, style: '' }, ...below], own.style)
    : group([own, ...below])
}

/** One block for each top-level node. Unknown types, unknown classes and deeper levels are left out. */
export const toLegalBlocks = (nodes: readonly LegalContentNode[]) => nodes.filter(isShown).map(toBlock)
