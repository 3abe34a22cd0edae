/*
 * Checks the user list against a mocked request, with answers that come late, fail or are empty.
 * The tests pin down which answer may change the rows and which page and keyword the next request
 * carries.
 */
import { expect, it, vi } from 'vitest'
import type { ApiResult } from '@/api/types/common'
import { ApiError } from './failure'
import { deferred } from '../../tests/unit/scope'
import { createUserList } from './createUserList'

const users = (count: number) => ({ data: Array.from({ length: count }, (_, id) => ({ id, nickname: `观众${id}` })) })

it("never shows one list's rows under another's title", async () => {
  const late = deferred<ApiResult>()
  const request = vi.fn().mockResolvedValueOnce(users(3)).mockReturnValueOnce(late.promise).mockResolvedValue(users(1))
  const list = createUserList(request)
  await list.openUserListPanel('audience')

  const superseded = list.openUserListPanel('blacklist')
  // The rows are emptied synchronously, before the second answer exists.
  expect(list.rows).toEqual([])
  await list.openUserListPanel('mute')
  late.resolve(users(2))
  await superseded
  // The late two rows were dropped, leaving the single muted user.
  expect(list.rows).toMatchObject([{ line2: '禁言时间：—' }])
})

it('pages on with the keyword of the search, asks for a failed page again and ends on an empty one', async () => {
  const request = vi.fn().mockResolvedValue(users(20))
  const list = createUserList(request)
  await list.openUserListPanel('audience')
  list.keyword = ' 李 '
  await list.reload()
  // Typed but not searched, so page 2 must still ask for "李".
  list.keyword = '王'

  request.mockClear().mockRejectedValueOnce(new ApiError('')).mockResolvedValue(users(0))
  // In each pair the second call finds `loading` set and sends nothing. The first scroll fails,
  // the second repeats page 2 and gets no rows, and the third finds `hasMore` false: two requests
  // in all.
  for (let scroll = 0; scroll < 3; scroll++) await Promise.all([list.loadMore(), list.loadMore()])
  expect(request.mock.calls.flat()).toEqual(Array(2).fill({ kind: 'audience', page: 2, keyword: '李' }))
  expect([list.rows.length, list.hasMore]).toEqual([20, false])
})
