import { readFileSync } from 'node:fs'

export const CLIP_MS = 4000

const FILE_HEADER_BYTES = 13
const TAG_HEADER_BYTES = 11
const TAG_TRAILER_BYTES = 4
const SCRIPT_TAG = 18
const PacketKind = { CodecSetup: 0, Frame: 1 }

interface Tag {
  bytes: Buffer
  ms: number
  packetKind?: number
}

/** The audio and video tags of a file. Its metadata is left out, as that would give the stream a duration. */
function readTags(file: Buffer): Tag[] {
  const tags: Tag[] = []
  for (let at = FILE_HEADER_BYTES; at < file.length;) {
    const end = at + TAG_HEADER_BYTES + file.readUIntBE(at + 1, 3) + TAG_TRAILER_BYTES
    const bytes = file.subarray(at, end)
    if (bytes[0] !== SCRIPT_TAG)
      tags.push({ bytes, ms: bytes.readUIntBE(4, 3), packetKind: bytes[TAG_HEADER_BYTES + 1] })
    at = end
  }
  return tags
}

/** A time stamp is three bytes, followed by its highest byte. */
function stamped(tag: Tag, ms: number) {
  const bytes = Buffer.from(tag.bytes)
  bytes.writeUIntBE(ms & 0xffffff, 4, 3)
  bytes.writeUInt8(ms >>> 24, 7)
  return bytes
}

const clip = readFileSync('sandbox/media/clip/clip.flv')
const tags = readTags(clip)
const setupTags = tags.filter((tag) => tag.packetKind === PacketKind.CodecSetup)
const frames = tags.filter((tag) => tag.packetKind === PacketKind.Frame && tag.ms < CLIP_MS)

/** What a player needs before the first frame. */
export const flvOpening = Buffer.concat([clip.subarray(0, FILE_HEADER_BYTES), ...setupTags.map((tag) => tag.bytes)])

/** A stretch of the endlessly repeated clip, with time stamps that keep rising. */
export function flvBetween(fromMs: number, toMs: number): Buffer {
  const stretch: Buffer[] = []
  for (let loopStart = fromMs - (fromMs % CLIP_MS); loopStart < toMs; loopStart += CLIP_MS) {
    for (const frame of frames) {
      const ms = loopStart + frame.ms
      if (ms >= fromMs && ms < toMs) stretch.push(stamped(frame, ms))
    }
  }
  return Buffer.concat(stretch)
}
