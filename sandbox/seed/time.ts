// Seed times are relative to now, so that "昨天" and a countdown look right on any day.

export const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

export const daysAgo = (days: number) => minutesAgo(days * 24 * 60)

export const now = () => minutesAgo(0)

/** "YYYY-MM-DD" in Beijing, so many days from today, wherever the sandbox runs. */
export const beijingDate = (inDays: number) => daysAgo(-inDays - 8 / 24).slice(0, 10)

/** The same, counted from the latest 08:00 in Beijing: what opens daily at that hour has never yet to begin today. */
export const morningDate = (inDays: number) => daysAgo(-inDays).slice(0, 10)

/** The milliseconds of a time that is written in Beijing's form. */
export const readBeijingClock = (text = '') => Date.parse(`${text.replace(' ', 'T')}+08:00`)

/** When the audience's next member came, who are twenty seconds apart from the start on. */
export const arrivalAt = (start: string | undefined, place: number) =>
  new Date(Math.min(readBeijingClock(start) + place * 20_000, Date.now())).toISOString()

/** "YYYY-MM-DD HH:mm:ss" in Beijing, so many minutes ago: the server's form for schedules, which show as written. */
export const beijingClock = (minutes: number) =>
  minutesAgo(minutes - 8 * 60)
    .slice(0, 19)
    .replace('T', ' ')
