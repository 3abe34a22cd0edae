import type { Id } from '@/api/types/common'
import type { RecipeRecord } from '@/api/types/doctor'
import type { PrescribedMedicine, RecipeLine, RecipeMedicine, RecipePackageItem } from '@/api/types/workbench'
import { asList, asNumber } from '@/utils/loose'

/** One medicine on the sheet, with what the doctor has written for it. */
export interface RecipeRow {
  /** Tells apart two rows of one medicine. */
  key: number
  medicine: Omit<RecipeMedicine, 'id'>
  /** What was ordered; the count on the picture is `recipe_num`. */
  num?: number
  quote_id?: Id
  pharmacy_id?: Id
  recipe_num: number
  recipe_dosage: string
}

export interface Sheet {
  rows: RecipeRow[]
  /** In package mode, a row for every item of every package: the sheet shows only some, but the server gets them all. */
  packageItems?: RecipeRow[]
}

let lastKey = 0

export const isDrug = ({ medicine: { type, reg_code1 } }: RecipeRow) =>
  type === 'RX' || type === 'OTC' || type === 'HERB' || (type === 'FMH' && Boolean(reg_code1))

function itemRow({ id, num, medicine }: RecipePackageItem): RecipeRow {
  // Only what the sheet needs, since half-written sheets are stored.
  const { medicine_name, spec, type, reg_code1, is_rx, max_recipe } = medicine ?? {}
  return {
    key: ++lastKey,
    medicine: { medicine_name, spec, type, reg_code1, is_rx, max_recipe },
    num,
    quote_id: id,
    recipe_num: Math.max(asNumber(medicine?.recipe_num), 1),
    recipe_dosage: medicine?.recipe_dosage ?? '',
  }
}

export const lineRow = ({ quote_id, num, quote }: RecipeLine): RecipeRow => ({
  ...itemRow({ id: quote_id, num, medicine: quote?.medicine }),
  pharmacy_id: quote?.pharmacy_id,
})

export function sheetOf(recipe?: RecipeRecord): Sheet {
  const lines = asList(recipe?.medicines)
  const firstPackage = lines.findIndex((line) => line.quote?.is_set)
  if (firstPackage < 0 || recipe?.custom_quote_set) return { rows: lines.map(lineRow).filter(isDrug) }

  const packages = lines.map((line) => asList(line.quote?.set_items).map(itemRow))
  return { rows: asList(packages[firstPackage]).filter(isDrug), packageItems: packages.flat() }
}

/** A sheet that was stored as text. The rows of a package are among its items again, and none has a new row's key. */
export function restoredSheet({ rows, packageItems }: Sheet): Sheet {
  const restored = new Map([...(packageItems ?? []), ...rows].map((row) => [row.key, { ...row, key: ++lastKey }]))
  const restore = (list: RecipeRow[]) => list.flatMap(({ key }) => restored.get(key) ?? [])
  return { rows: restore(rows), packageItems: packageItems && restore(packageItems) }
}

export const prescribedMedicines = ({ rows, packageItems = rows }: Sheet): PrescribedMedicine[] =>
  packageItems.map((row) => ({ num: row.num ?? '', quote_id: row.quote_id ?? '', dosage: row.recipe_dosage }))

export const hasRxMedicine = ({ rows }: Sheet) => rows.some((row) => row.medicine.is_rx)
