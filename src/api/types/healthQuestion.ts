/** One question of a health questionnaire with its answer. Lists of them are stored as JSON text. */
export interface HealthQuestion {
  question: string
  /** Questions of the sign data have none. */
  type?: 'radio' | 'check' | 'input'
  option: string[]
  /** The chosen options, or the text typed for an "input" question. */
  input: string[] | string
  /** The text typed for the choice "其他"; stored records spell it so. */
  ortherRep?: string
  /** The last check found no answer. */
  red?: boolean
}

/** A question of a medication person's sign data (体征数据). */
export interface SignQuestion extends HealthQuestion {
  field: string
  /** A "有"/"无" question with details, in place of a single choice. */
  multiple: boolean
  /** One option; or "无"; or "有" followed by the chosen details. */
  input: string[]
  show: boolean
  /** The tables of a live broadcast say this in place of `show`. */
  hide?: boolean
}
