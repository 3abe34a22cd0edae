import type { MallSpecDetail, SpecModel } from './product'

/** The chosen value of each group, from the first on; the groups after its end have no choice yet. */
export type Choice = readonly number[]

export type OptionState = 'available' | 'soldout' | 'disabled' | 'locked'

const holdsAll = (detail: MallSpecDetail, ids: Choice) => ids.every((id) => detail.valueIds.includes(id))

export const initialChoice = ({ groups }: SpecModel): Choice => groups.flatMap((group) => group.values[0]?.id ?? [])

export const isComplete = ({ groups }: SpecModel, choice: Choice) => choice.length === groups.length

/** Only the choices of earlier groups narrow a value. */
export function specOptionState({ details }: SpecModel, choice: Choice, group: number, valueId: number): OptionState {
  if (choice.length < group) return 'locked'
  const wanted = [valueId, ...choice.slice(0, group)]
  const candidates = details.filter((detail) => detail.enabled && holdsAll(detail, wanted))
  if (!candidates.length) return 'disabled'
  return candidates.some((detail) => detail.stock > 0) ? 'available' : 'soldout'
}

/** The chosen combination, if it can be bought. */
export function currentDetail(model: SpecModel, choice: Choice) {
  if (!choice.length || !isComplete(model, choice)) return undefined
  const detail = model.details.find((row) => row.valueIds.length === choice.length && holdsAll(row, choice))
  return detail?.enabled && detail.stock > 0 ? detail : undefined
}

export function choiceText(model: SpecModel, choice: Choice) {
  if (!isComplete(model, choice)) return ''
  return model.groups.map((group, at) => group.values.find((value) => value.id === choice[at])?.name).join(' / ')
}
