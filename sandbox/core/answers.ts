import type { ApiResult } from '@/api/types/common'
import { asNumber } from '@/utils/loose'

/** Thrown by a handler to answer with a failure. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code: number,
    msg: string,
  ) {
    super(msg)
  }
}

export function refuse(msg: string, { status = 400, code = status }: { status?: number; code?: number } = {}): never {
  throw new Refusal(status, code, msg)
}

export function notFound(msg = '数据不存在'): never {
  refuse(msg, { status: 404 })
}

/** Returned by a handler whose answer has more than `data`. */
export class Reply<Data> {
  constructor(
    readonly body: ApiResult<Data> & Record<string, unknown>,
    readonly status = 200,
  ) {}
}

export function pageOf<Row>(rows: Row[], { page, page_size }: { page?: unknown; page_size?: unknown }) {
  const size = asNumber(page_size, 10)
  const start = (asNumber(page, 1) - 1) * size
  return rows.slice(start, start + size)
}

/** One page of the rows, with their `total`. */
export const paged = <Row>(rows: Row[], paging: { page?: unknown; page_size?: unknown }) =>
  new Reply({ data: pageOf(rows, paging), total: rows.length })
