import { settings } from '@/common/settings'
import { asList, asText, isRecord, parseJson, type LooseRecord } from '@/utils/loose'

// What the buyer's view shows of the seller. All of it comes from the build's settings, and may be empty.

const PACKAGING = {
  ProductName: '产品名称',
  PackageSpec: '包装规格',
  ValidityPeriod: '有 效 期',
  ExecutionStandard: '执行标准',
  ApprovalNumber: '批准文号',
  RevisionDate: '说明书修订日期',
  Manufacturer: '生产厂家',
  Barcode: '商品条码',
}

const USE = {
  MainIngredients: '主要成份',
  Description: '性\u3000\u3000状',
  Indications: '功能主治',
  AdverseReactions: '不良反应',
  Contraindications: '禁\u3000\u3000忌',
  Precautions: '注意事项',
  DrugInteractions: '药物相互作用',
  Storage: '贮\u3000\u3000藏',
}

export type DrugManual = Record<Exclude<keyof typeof PACKAGING | keyof typeof USE, 'Precautions'>, string> & {
  Precautions: string[]
}

const linesOf = (value: unknown) =>
  Array.isArray(value) ? value.map((text, at) => `${at + 1}.${asText(text)}`) : [asText(value)]

const rowsOf = (manual: LooseRecord, labels: Record<string, string>) =>
  Object.entries(labels).map(([field, label]) => ({ label: `${label}：`, lines: linesOf(manual[field]) }))

/** A JSON list of `DrugManual` records, each as a title over two groups of rows. */
export const readManuals = (json: string) =>
  asList(parseJson(json))
    .filter(isRecord)
    .map((manual) => ({
      title: `${asText(manual.ProductName)}说明书`,
      groups: [rowsOf(manual, PACKAGING), rowsOf(manual, USE)],
    }))

export const qualificationPictures = () =>
  settings.sales.qualificationPictures
    .split(',')
    .map((address) => address.trim())
    .filter(Boolean)
