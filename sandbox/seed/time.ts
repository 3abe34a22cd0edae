// Seed times are relative to now, so that "昨天" and a countdown look right on any day.

export const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

export const daysAgo = (days: number) => minutesAgo(days * 24 * 60)

export const now = () => minutesAgo(0)
