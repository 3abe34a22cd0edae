import type { Directive, DirectiveBinding } from 'vue'

interface Field {
  setAttribute(name: string, value: string): void
  /** Absent on phones, where page code sees only a proxy of the element. */
  querySelector?(selector: string): Field | null
}

function label(host: Field, { value }: DirectiveBinding<string>) {
  const field = host.querySelector?.('input, textarea') ?? host
  field.setAttribute('aria-label', value)
}

/** Names an `input` or `textarea`. A plain `aria-label` would stay on the framework's wrapper around the real field. */
export const vInputLabel: Directive<Field, string> = { mounted: label, updated: label }
