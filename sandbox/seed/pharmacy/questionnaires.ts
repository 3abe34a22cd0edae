/*
 * Keeps one health questionnaire per package, made on first reading and then reused.
 * `generateQuestionnaire` gathers the diseases, has `questionsFor` build a list per gender and
 * stores the written templates.
 */
import type { HealthCollectTemplate } from '@/api/types/packages'
import { writeTemplate } from '@/features/health/questions/template'
import { defineState } from '../../core/state'
import { medicines } from '../shop/medicines'
import type { Package } from '../shop/packages'
import { questionsFor } from './healthQuestions'

const MOST_COMPLAINTS = 5

/** By package id. */
export const questionnaires = defineState(() => new Map<number, HealthCollectTemplate>())

/** Makes the questionnaire anew, from the diseases that the package's medicines treat. */
export function generateQuestionnaire({ id, items }: Package) {
  // `disease` holds names parted by spaces; a medicine without any adds nothing.
  const diseases = items.flatMap(({ medicine_id }) => medicines().get(medicine_id).disease?.split(' ') ?? [])
  // Repeats and empty pieces go before the cut, so five different names remain if there are that
  // many. With none, `questionsFor` uses its default complaints.
  const complaints = [...new Set(diseases.filter(Boolean))].slice(0, MOST_COMPLAINTS)
  const male_template = writeTemplate('male', questionsFor('male', complaints))
  const female_template = writeTemplate('female', questionsFor('female', complaints))
  const questionnaire = { status: '已生成', male_template, female_template, male_prompt: male_template }
  questionnaires().set(id, questionnaire)
  return questionnaire
}

/**
 * A stored questionnaire is returned as it is, even if the package has changed since; only
 * `generateQuestionnaire` replaces it.
 */
export const questionnaireOf = (set: Package): HealthCollectTemplate =>
  questionnaires().get(set.id) ?? generateQuestionnaire(set)
