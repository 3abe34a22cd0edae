import dayjs from 'dayjs'

export const SOURCES = ['h5', 'mp', 'app'] as const

/** A source's share of the audience. */
const REACH = { h5: 0.6, mp: 2.3, app: 1.1 }
const RED_PACKET_FEN = 30

export interface Audience {
  days: string[]
  /** Any number that stands for a column, a team or a person; their figures differ and add up. */
  groups: number[]
  sources?: readonly (typeof SOURCES)[number][]
}

/** Each day of a period, as "YYYY-MM-DD". The bounds are written in the phone's time, so their dates count as written. */
export function daysOf({ start_time, end_time }: { start_time: string; end_time: string }) {
  const first = dayjs(start_time.slice(0, 10))
  const count = dayjs(end_time.slice(0, 10)).diff(first, 'day') + 1
  return Array.from({ length: count > 0 ? count : 0 }, (_, at) => first.add(at, 'day').format('YYYY-MM-DD'))
}

/** Made up, but the same at every call. */
export function figuresOf({ days, groups, sources = SOURCES }: Audience) {
  const sum = { watched: 0, completed: 0, answered: 0, correct: 0, rewarded: 0 }
  for (const day of days) {
    for (const group of groups) {
      for (const source of sources) {
        const luck = (Number(day.replaceAll('-', '')) * 7 + group * 13 + source.charCodeAt(0)) % 17
        const watched = Math.round((18 + luck) * REACH[source])
        const completed = Math.round(watched * (0.62 + luck / 100))
        const answered = Math.round(completed * 0.9)
        const correct = Math.round(answered * 0.86)
        sum.watched += watched
        sum.completed += completed
        sum.answered += answered
        sum.correct += correct
        sum.rewarded += Math.round(correct * 0.93)
      }
    }
  }
  return { ...sum, spentFen: sum.rewarded * RED_PACKET_FEN }
}
