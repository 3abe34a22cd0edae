export interface Control {
  description: string
  example: object
  run: (input: never) => unknown
}

export const controls = new Map<string, Control>()

/**
 * Something that the outside world does on its own. It is listed at /sandbox/ and served as POST /sandbox/<name>;
 * tests, which run in the sandbox's process, call the returned function.
 */
export function control<Input extends object, Result>(
  name: string,
  description: string,
  example: NoInfer<Input>,
  run: (input: Input) => Result,
) {
  controls.set(name, { description, example, run })
  return run
}
