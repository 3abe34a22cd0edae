/** The groups of /sandbox/, in its order. */
export const AREAS = {
  orders: 'Orders',
  live: 'Live',
  courses: 'Courses',
  messaging: 'Chat and calls',
  health: 'Doctors',
  pharmacy: 'Back office',
  sharing: 'Sharing',
  account: 'Accounts and the app',
  faults: 'Faults',
}

export type Option<Value> = readonly [value: Value, text: string]

/** One input of a control's form: a value to edit, or a choice that starts on its first option. */
export type Field<Value> =
  { label: string; start: Value } | { label: string; options: () => Option<Value>[]; whenNone?: string }

export const ask = <Value>(label: string, start: Value): Field<Value> => ({ label, start })

/** The options are read whenever the form is drawn. While there is none, `whenNone` stands in place of the form. */
export const oneOf = <Value>(label: string, options: () => Option<Value>[], whenNone?: string): Field<Value> => ({
  label,
  options,
  whenNone,
})

export const startingWith = <Value>(first: Value, options: Option<Value>[]) => [
  ...options.filter(([value]) => value === first),
  ...options.filter(([value]) => value !== first),
]

export interface Control {
  description: string
  fields: Record<string, Field<unknown>>
  run: (input: never) => unknown
}

export const controls = new Map<string, Control>()

/**
 * Something that the outside world does on its own. It is a form at /sandbox/ and served as POST /sandbox/<name>;
 * tests, which run in the sandbox's process, call the returned function.
 */
export function control<Input extends object, Result>(
  name: `${keyof typeof AREAS}/${string}`,
  description: string,
  fields: NoInfer<{ [Key in keyof Input]: Field<Input[Key]> }>,
  run: (input: Input) => Result,
) {
  controls.set(name, { description, fields, run })
  return run
}
