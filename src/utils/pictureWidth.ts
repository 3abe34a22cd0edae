import { withQuery } from './url'

/** Asks the content server for a picture at a width, unless the address already speaks of one. */
export const atWidth = (address: string, width: number) =>
  !address || address.includes('width') ? address : withQuery(address, { width })

export const BANNER_WIDTH = 345
