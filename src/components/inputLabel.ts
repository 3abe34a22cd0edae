import type { Directive, DirectiveBinding } from 'vue'
import { trackInput } from '@/platform/leadAway'

interface Field {
  value?: string
  setAttribute(name: string, value: string): void
  addEventListener(type: string, listener: () => void, capture: boolean): void
  /** Absent on phones, where page code sees only a proxy of the element. */
  querySelector?(selector: string): Field | null
}

const inputs = new WeakMap<Field, ReturnType<typeof trackInput>>()
const passing = new WeakSet<Field>()

/** The web's framework wraps the real field. */
const fieldIn = (host: Field) => host.querySelector?.('input, textarea') ?? host

function label(host: Field, { value, arg }: DirectiveBinding<string>) {
  fieldIn(host).setAttribute('aria-label', value)
  if (arg === 'passing') passing.add(host)
  else passing.delete(host)
}

function mounted(host: Field, binding: DirectiveBinding<string>) {
  const input = trackInput(() => !passing.has(host) && Boolean(fieldIn(host).value))
  inputs.set(host, input)
  // While capturing, since the web's framework lets the event go no further than the real field.
  host.addEventListener('input', input.note, true)
  label(host, binding)
}

/**
 * Names an `input` or `textarea`, as a plain `aria-label` would stay on the framework's wrapper, and notes what is typed
 * there: whatever closes the page by itself then asks first. `v-input-label:passing` is for text that nobody would miss,
 * such as a search.
 */
export const vInputLabel: Directive<Field, string> = {
  mounted,
  updated: label,
  beforeUnmount: (host) => inputs.get(host)?.forget(),
}
