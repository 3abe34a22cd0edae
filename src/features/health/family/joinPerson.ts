import type { SignQuestion } from '@/api/types/healthQuestion'
import { joinChanges } from '@/common/changedMeanwhile'
import { signAnswerText } from '@/features/health/questions/answers'
import type { PersonForm } from './personForm'

interface EditedPerson<Form> {
  form: Form
  questions: SignQuestion[]
}

const keyOf = ({ field, question }: SignQuestion) => field || question

const answersOf = (questions: SignQuestion[]) =>
  Object.fromEntries(questions.map((one) => [keyOf(one), { input: one.input, ortherRep: one.ortherRep ?? '' }]))

/**
 * `joinChanges` for a person, whose answers count one by one: customers and staff both keep the record, and neither must
 * take back an allergy that the other has just added.
 */
export async function joinPerson<Form extends Omit<PersonForm, 'id'>>(
  opened: EditedPerson<Form>,
  current: EditedPerson<Form> | null | undefined,
  { form, questions }: EditedPerson<Form>,
): Promise<EditedPerson<Form> | undefined> {
  const fields = await joinChanges({
    opened: opened.form,
    current: current?.form,
    form,
    textsOf: ({ name, id_card, age, sex, phone }) => [name, id_card, `${age}岁`, sex, phone],
  })
  const answers =
    fields &&
    (await joinChanges({
      opened: answersOf(opened.questions),
      current: current && answersOf(current.questions),
      form: answersOf(questions),
      textsOf: (answers) =>
        questions.map(
          (question) => `${question.question}${signAnswerText({ ...question, ...answers[keyOf(question)] })}`,
        ),
    }))
  return answers && { form: fields, questions: questions.map((one) => ({ ...one, ...answers[keyOf(one)] })) }
}
