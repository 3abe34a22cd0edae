/** One node of a legal text. */
export interface LegalContentNode {
  /** "text" is inline and "view" a block. */
  type: string
  class?: string
  text?: string
  children?: LegalContentNode[] | null
}
