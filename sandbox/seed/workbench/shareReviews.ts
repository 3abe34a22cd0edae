/*
 * Seeds one pending review of a filled-in health form. The answers are stored as JSON text in
 * `info_json`, so a reader has to parse them first.
 */
import type { HealthQuestion } from '@/api/types/healthQuestion'
import type { ShareReviewRecord } from '@/api/types/workbench'
import { defineTable } from '../../core/state'

export const ShareReviewId = { pending: 1 } as const

/**
 * `input` holds the answer: a list for 'check', plain text for the other types.
 */
const FORM: HealthQuestion[] = [
  {
    question: '近一个月有哪些不适？',
    type: 'check',
    option: ['头晕', '心悸', '失眠', '乏力'],
    input: ['头晕', '失眠'],
  },
  { question: '曾确诊哪种慢性病？', type: 'radio', option: ['高血压', '糖尿病', '没有'], input: '高血压' },
  { question: '目前正在服用的药物', type: 'input', option: [], input: '苯磺酸氨氯地平片，每日一次' },
]

export const shareReviews = defineTable((): (ShareReviewRecord & { id: number })[] => [
  { id: ShareReviewId.pending, review_status: 'pending', review_suggestion: '', info_json: JSON.stringify(FORM) },
])
