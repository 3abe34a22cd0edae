import { withQuery } from './url'

/** Asks the content server for the picture at this width, unless the address already has one. */
export const atWidth = (address: string, width: number) =>
  !address || address.includes('width') ? address : withQuery(address, { width })

export const BANNER_WIDTH = 345
