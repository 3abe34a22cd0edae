// The binary framing of the WuKongIM protocol: a byte of type and flags, a variable length, then big-endian fields.

export const PacketType = {
  connect: 1,
  connack: 2,
  send: 3,
  sendack: 4,
  recv: 5,
  recvack: 6,
  ping: 7,
  pong: 8,
  disconnect: 9,
  sub: 10,
  suback: 11,
} as const

export const Reason = { success: 1, authFail: 2, notSubscriber: 3, msgKeyError: 8, kicked: 12 } as const

export const u8 = (value: number) => Buffer.of(value)

/**
 * Writes eight bytes and keeps the last ones: 300 in two bytes is 01 2c. Higher bytes are dropped
 * silently, and a negative value throws.
 */
function unsigned(value: number, bytes: number) {
  const field = Buffer.alloc(8)
  field.writeBigUInt64BE(BigInt(value))
  return field.subarray(8 - bytes)
}

export const u32 = (value: number) => unsigned(value, 4)
export const u64 = (value: number) => unsigned(value, 8)
/**
 * The length counts UTF-8 bytes, not characters: 李 has length 3.
 */
export const text = (value: string) => Buffer.concat([unsigned(Buffer.byteLength(value), 2), Buffer.from(value)])

/**
 * Seven bits per byte, lowest first, with the high bit set on all but the last: 300 becomes ac 02.
 */
function variableLength(length: number): number[] {
  return length < 0x80 ? [length] : [(length & 0x7f) | 0x80, ...variableLength(length >> 7)]
}

export function packet(type: number, fields: Buffer[] = [], flags = 0) {
  const body = Buffer.concat(fields)
  const length = type === PacketType.pong ? [] : variableLength(body.length)
  return Buffer.concat([Buffer.of((type << 4) | flags, ...length), body])
}

/** Reads fields in order, and throws on running past the end. */
export class Reader {
  private offset = 0

  constructor(private readonly bytes: Buffer) {}

  get done() {
    return this.offset === this.bytes.length
  }

  /**
   * Without a count it takes the rest. The result shares memory with the frame.
   */
  take(count = this.bytes.length - this.offset) {
    if (this.offset + count > this.bytes.length) throw new RangeError('Packet cut short')
    return this.bytes.subarray(this.offset, (this.offset += count))
  }

  u8 = () => this.take(1).readUInt8()
  u32 = () => this.take(4).readUInt32BE()
  text = () => this.take(this.take(2).readUInt16BE()).toString()

  variableLength(): number {
    const digit = this.u8()
    // The reverse of the writer above: ac 02 gives 44 + 128 × 2 = 300.
    return digit < 0x80 ? digit : (digit & 0x7f) + 0x80 * this.variableLength()
  }
}

/** The client puts several packets into one socket frame. */
export function* packetsOf(frame: Buffer) {
  const reader = new Reader(frame)
  while (!reader.done) {
    const type = reader.u8() >> 4
    // A ping is a single byte, so reading a length would eat into the next packet.
    const length = type === PacketType.ping ? 0 : reader.variableLength()
    // A body has its own reader, so fields left unread do not shift the next packet.
    yield { type, body: new Reader(reader.take(length)) }
  }
}
