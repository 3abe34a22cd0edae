import { decode, encode } from 'js-base64'

// The wire form shared by both ends of a web view's bridge.

/** Base64 of the value's JSON text. Its alphabet holds no quote, so no data can end a literal in a script. */
export const toWire = (value: unknown) => encode(JSON.stringify(value))

/** Throws when the text is not what `toWire` writes. */
export const fromWire = (base64: string): unknown => JSON.parse(decode(base64))

/** Unique among the ids that one page makes. */
export const freshId = () => Date.now().toString(36) + Math.random().toString(36).slice(2, 10)
