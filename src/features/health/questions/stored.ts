import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import { createLogger } from '@/utils/logger'
import { asList, asText, isRecord, parseJson, type LooseRecord } from '@/utils/loose'
import { defaultSignData } from './signData'

const log = createLogger('healthQuestions')

const textsOf = (value: unknown) => (Array.isArray(value) ? value : [value]).map(asText).filter(Boolean)

// Both readers keep the keys that they do not know, since a questionnaire is saved back whole.
function toQuestion(stored: LooseRecord): HealthQuestion {
  const { question, option, input } = stored
  return {
    ...stored,
    question: asText(question),
    option: textsOf(option),
    input: Array.isArray(input) ? textsOf(input) : asText(input),
  }
}

const toSignQuestion = (stored: LooseRecord): SignQuestion => ({
  ...toQuestion(stored),
  field: asText(stored.field),
  multiple: Boolean(stored.multiple),
  input: textsOf(stored.input),
  show: stored.show !== false,
})

/** The questions of a `health_json` or `info_json`; none when the text is empty or unreadable. */
export const readQuestions = (json: unknown) => asList(parseJson(json)).filter(isRecord).map(toQuestion)

/** The sign data exactly as stored; none when the text is empty or unreadable. */
export const readStoredSignData = (json: unknown) => asList(parseJson(json)).filter(isRecord).map(toSignQuestion)

function parseSignData(json: string): unknown[] {
  try {
    const parsed: unknown = JSON.parse(json)
    if (Array.isArray(parsed)) return parsed
    log.warn('解析的 health_json 不是数组格式，使用默认值')
  } catch (error) {
    // The parser's message quotes the text, which is health data.
    log.warn('解析 health_json 失败:', (error as Error).name)
  }
  return []
}

/** The sign data to edit: the stored questions, or the default six when there are none to read. */
export function readSignData(json?: string): SignQuestion[] {
  const stored = json ? parseSignData(json).filter(isRecord) : []
  return stored.length ? stored.map(toSignQuestion) : defaultSignData()
}
