// Seed times are relative to now, so that "昨天" and a countdown look right on any day.

export const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

export const daysAgo = (days: number) => minutesAgo(days * 24 * 60)

export const now = () => minutesAgo(0)

/** "YYYY-MM-DD" in Beijing, so many days from today, wherever the sandbox runs. */
export const beijingDate = (inDays: number) => daysAgo(-inDays - 8 / 24).slice(0, 10)

/** "YYYY-MM-DD HH:mm:ss" in Beijing, so many minutes ago: the server's form for schedules, which show as written. */
export const beijingClock = (minutes: number) =>
  minutesAgo(minutes - 8 * 60)
    .slice(0, 19)
    .replace('T', ' ')
