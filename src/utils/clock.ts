/** The present moment in local time, such as "2024-03-05 08:09:10". The app starts without the date library. */
export function nowText() {
  const now = new Date()
  const local = new Date(now.getTime() - now.getTimezoneOffset() * 60_000)
  return local.toISOString().slice(0, 19).replace('T', ' ')
}
