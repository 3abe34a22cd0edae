import { reactive } from 'vue'
import { matchesPattern, validationRules, type ValidationRule } from './validationRules'

export type FieldRule =
  | ((value: unknown) => { validate: true } | { validate: boolean; message: string })
  | { required: boolean; message?: string }
  | { pattern: RegExp; message: string }
  | ValidationRule

export type FormRules<Field extends string> = Readonly<Record<Field, readonly FieldRule[]>>
type FormValues<Field extends string> = Readonly<Partial<Record<Field, unknown>>>

/** The rule's error text for the value; empty when the value passes. */
function errorOf(rule: FieldRule, value: unknown): string {
  if (typeof rule === 'function') {
    const result = rule(value)
    return result.validate ? '' : result.message
  }
  if ('required' in rule && rule.required) {
    const { validate, message } = validationRules.required
    return validate(value) ? '' : rule.message || message
  }
  if ('pattern' in rule) return matchesPattern(value, rule.pattern) ? '' : rule.message
  if ('validate' in rule) return rule.validate(value) ? '' : rule.message
  return ''
}

/** Checks a form field by field and keeps one error text a field, which templates show directly. */
export class FormValidator<Field extends string> {
  readonly errors = reactive({}) as Record<Field, string>
  private readonly fields: Field[]

  constructor(readonly rules: FormRules<Field>) {
    this.fields = Object.keys(rules) as Field[]
    this.initErrors()
  }

  initErrors(): void {
    for (const field of this.fields) this.errors[field] = ''
  }

  /** Stops at the first failing rule, so a later rule may rely on the earlier ones. */
  validateField(field: Field, value: unknown): boolean {
    let error = ''
    for (const rule of this.rules[field]) {
      error = errorOf(rule, value)
      if (error) break
    }
    this.errors[field] = error
    return !error
  }

  /** Marks every failing field; `errorMsg` is the first of them, for a toast. */
  validateForm(form: FormValues<Field>): { valid: boolean; errorMsg: string } {
    const results = this.fields.map((field) => this.validateField(field, form[field]))
    return { valid: results.every(Boolean), errorMsg: this.getFirstError() }
  }

  getFirstError(): string {
    return this.fields.map((field) => this.errors[field]).find(Boolean) ?? ''
  }

  getErrors(): Record<Field, string> {
    return this.errors
  }

  /** Runs no rule, so it can enable a submit button without marking fields that the user has not reached. */
  isFormValid(form: FormValues<Field>): boolean {
    return this.fields.every((field) => Boolean(form[field]) && !this.errors[field])
  }
}
