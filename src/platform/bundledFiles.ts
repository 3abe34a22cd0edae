import { device } from './device'

/** The web release lies under "/web/". The framework's components add that to "/static/…"; nothing else does. */
export const withWebBase = (src: string) =>
  src.startsWith('/static/') && device.system.origin() ? import.meta.env.BASE_URL + src.slice(1) : src
