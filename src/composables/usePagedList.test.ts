/*
 * Checks how a paged list loads, ends, refreshes and mends itself while its source changes. The
 * first tests hold each answer back through `setUp`, so they choose when and in which order loads
 * finish. The later ones slice a small array that stands for the server, and change it between or
 * during loads.
 */
import { expect, it } from 'vitest'
import { deferred, inPage } from '@testing/scope'
import { ApiError } from '@/utils/failure'
import { usePagedList, type Page, type PagedListOptions } from './usePagedList'

function setUp(options?: PagedListOptions) {
  const asked: ({ page: number } & ReturnType<typeof deferred<Page<string>>>)[] = []
  const { result: list } = inPage(() =>
    usePagedList(
      ({ page }) => {
        const answer = deferred<Page<string>>()
        asked.push({ page, ...answer })
        return answer.promise
      },
      { pageSize: 2, immediate: false, ...options },
    ),
  )
  const answered = (load: Promise<void>, outcome: Page<string> | Error) => {
    // Settles the newest request, which is that of the load just passed in.
    if (outcome instanceof Error) asked.at(-1)?.reject(outcome)
    else asked.at(-1)?.resolve(outcome)
    return load
  }
  return { list, asked, answered }
}

// Pages hold two rows here. By `shortPage`, one row ends the list, and so does a full page that
// reaches the total; `emptyPage` goes on despite a total that is reached, and takes `null` for
// empty.
it.each([
  ['shortPage', { data: ['a'] }, true],
  ['shortPage', { data: ['a', 'b'] }, false],
  ['shortPage', { data: ['a', 'b'], total: 2 }, true],
  ['emptyPage', { data: ['a'], total: 1 }, false],
  ['emptyPage', { data: null }, true],
  ['total', { data: ['a'], total: 3 }, false],
] as [PagedListOptions['endBy'], Page<string>, boolean][])(
  'ending by %s, %j finishes: %s',
  async (endBy, page, finished) => {
    const { list, answered } = setUp({ endBy })
    await answered(list.loadMore(), page)
    expect(list.finished).toBe(finished)
  },
)

it('drops the answer of a superseded load', async () => {
  const { list, asked, answered } = setUp()
  const older = list.reload()
  await answered(list.reload(), { data: ['new'] })
  // A full page, so if it counted, `finished` would be false and the rows would be the old ones.
  asked[0]?.resolve({ data: ['old', 'older'] })
  await older
  expect(list).toMatchObject({ rows: ['new'], finished: true })
})

it('asks again for a failed page, and replaces the rows after a failed refresh', async () => {
  const { list, asked, answered } = setUp()
  await answered(list.loadMore(), { data: ['a', 'b'] })
  await answered(list.loadMore(), new ApiError('down'))
  await answered(list.loadMore(), { data: ['c', 'd'] })
  // The failed refresh keeps the four rows but starts over: the next load asks for page 1 and
  // replaces them with "z". Hence the pages 1, 2, 2, 1, 1, with the second 2 repeating the failed
  // one.
  await answered(list.refresh(), new ApiError('down'))
  expect(list).toMatchObject({ rows: ['a', 'b', 'c', 'd'], failed: true, refreshing: false })

  await answered(list.loadMore(), { data: ['z'] })
  expect(list.rows).toEqual(['z'])
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 2, 1, 1])
})

it('keeps later pages to the filter that the first was asked with', async () => {
  let search = 'a'
  const sent: string[] = []
  // `push` returns the new length, which serves as the one row of a full page, so the list does
  // not end.
  const list = usePagedList(async (params) => ({ data: [sent.push(params.search)] }), {
    filter: () => ({ search }),
    pageSize: 1,
    immediate: false,
  })
  await list.loadMore()
  search = 'ab'
  await list.loadMore()
  await list.refresh()
  expect(sent).toEqual(['a', 'a', 'ab'])
})

it('neither skips nor repeats a row when others leave and arrive, even while a page is on its way', async () => {
  let server = [1, 2, 3, 4, 5, 6, 7, 8]
  let gate = Promise.resolve()
  const list = usePagedList(
    async ({ page, page_size }) => {
      // Cut before the wait, so a page held at the gate still shows the rows as they were when it
      // was asked for.
      const data = server.slice((page - 1) * page_size, page * page_size).map((id) => ({ id }))
      await gate
      return { data }
    },
    { pageSize: 3, idOf: ({ id }) => id, immediate: false },
  )
  const ids = () => list.rows.map(({ id }) => id)
  const takeOut = (gone: number) => {
    server = server.filter((id) => id !== gone)
    return list.remove({ id: gone })
  }

  await list.loadMore()
  // Rows 2 and 3 remain, and 4, which has moved up into the first page, is fetched to fill the
  // gap.
  await takeOut(1)
  expect(ids()).toEqual([2, 3, 4])

  const late = deferred<void>()
  gate = late.promise
  const crossed = list.loadMore()
  const refilled = takeOut(3)
  late.resolve()
  await Promise.all([crossed, refilled])
  expect(ids()).toEqual([2, 4, 5])

  // A new first row pushes the others back, so later pages repeat rows already shown; their ids
  // keep them from appearing twice.
  server.unshift(0)
  while (!list.finished) await list.loadMore()
  expect(ids()).toEqual([2, 4, 5, 6, 7, 8])
})

it('renews all the pages on screen at once, and keeps its rows if one of them fails', async () => {
  let server = [1, 2, 3, 4, 5, 6]
  let failsAt = 0
  const list = usePagedList(
    async ({ page, page_size }) => {
      if (page === failsAt) throw new ApiError('down')
      return { data: server.slice((page - 1) * page_size, page * page_size) }
    },
    { pageSize: 2, immediate: false },
  )
  // Before the first load there are no pages to renew, so the list stays empty.
  await list.renew()
  expect(list.rows).toEqual([])
  await list.loadMore()
  await list.loadMore()

  server = [0, ...server]
  failsAt = 2
  await list.renew()
  expect(list).toMatchObject({ rows: [1, 2, 3, 4], failed: false })

  failsAt = 0
  // Not awaited, so that a load crosses it. With 0 in front, page 3 holds 4 and 5, of which only 5
  // is new; the renewal then brings in the 0.
  void list.renew()
  await list.loadMore()
  expect(list.rows).toEqual([1, 2, 3, 4, 5])
  await expect.poll(() => list.rows).toEqual([0, 1, 2, 3, 4, 5])

  await list.loadMore()
  expect(list.finished).toBe(true)
  // The renewal starts while 1 is still on the server, yet the removed row must not come back with
  // its answer.
  const renewed = list.renew()
  server = server.filter((id) => id !== 1)
  await Promise.all([list.remove(1), renewed])
  expect(list.rows).toEqual([0, 2, 3, 4, 5, 6])
})

// Zero, '' and `undefined` do not count as ids, so equal ones are not taken for repeats and all
// six rows stay. The seventh page is empty and ends the loop.
it('takes rows without an id for different ones', async () => {
  const ids = [0, 0, '', '', undefined, undefined]
  const list = usePagedList(async ({ page }) => ({ data: ids.slice(page - 1, page).map((id) => ({ id })) }), {
    pageSize: 1,
    idOf: ({ id }) => id,
    immediate: false,
  })
  while (!list.finished) await list.loadMore()
  expect(list.rows).toHaveLength(ids.length)
})
