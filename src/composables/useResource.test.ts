/*
 * Checks how a resource orders, fails and renews its loads. Most tests go through `setUp`, whose
 * fetch returns a promise that the test settles by hand, so that a load can be refused or
 * overtaken at a chosen moment. The one on time away instead runs a fake clock, hides and shows
 * the page, and counts the fetches of three resources with different `onReturn` rules.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'
import { useResource, useResourceOnce } from './useResource'

function setUp() {
  const answers: ReturnType<typeof deferred<string | undefined>>[] = []
  const onFailure = vi.fn()
  const { result: resource, leave } = inPage(() =>
    useResource(
      () => {
        // Answers are kept in the order of the fetches: `answers[0]` belongs to the first one,
        // however late it settles.
        const answer = deferred<string | undefined>()
        answers.push(answer)
        return answer.promise
      },
      { immediate: false, onFailure },
    ),
  )
  return { resource, answers, onFailure, leave }
}

it('tells a failure from an empty record, and keeps a record that fails to load again', async () => {
  const { resource, answers, onFailure } = setUp()
  const first = resource.load()
  answers[0]?.reject(new ApiError('refused'))
  await first
  expect(resource).toMatchObject({ data: undefined, loading: false, failed: true })
  expect(onFailure).toHaveBeenCalledOnce()

  resource.set('record')
  const second = resource.load()
  answers[1]?.reject(new ApiError('refused'))
  await second
  expect(resource).toMatchObject({ data: 'record', failed: true })
})

it('drops the record at once when another is chosen, and the late failure of the old load', async () => {
  const { resource, answers, onFailure } = setUp()
  resource.set('old choice')
  // `load` runs as far as its fetch before `reload` starts, so the older load holds `answers[0]`
  // and the newer `answers[1]`.
  const [older, newer] = [resource.load(), resource.reload()]
  expect(resource.data).toBeUndefined()

  answers[1]?.resolve('new choice')
  await newer
  answers[0]?.reject(new ApiError('refused'))
  await older
  expect(resource).toMatchObject({ data: 'new choice', loading: false, failed: false })
  expect(onFailure).not.toHaveBeenCalled()
})

const awayFor = async (minutes: number) => {
  phone.turnPage('hide')
  await vi.advanceTimersByTimeAsync(minutes * 60_000)
  phone.turnPage('show')
  await vi.advanceTimersByTimeAsync(0)
}

it('loads again after ten minutes away, at each return, or only when asked', async () => {
  vi.useFakeTimers()
  const [stale, each, once] = [vi.fn(async () => 1), vi.fn(async () => 1), vi.fn(async () => 1)]
  inPage(() => [useResource(stale), useResource(each, { onReturn: 'load' }), useResourceOnce(once)])
  const loads = [stale, each, once].map((fetch) => () => fetch.mock.calls.length)
  storage.set('token', 'token')
  await awayFor(9)
  // Each began with one immediate load. Nine minutes is under the limit, so only `onReturn:
  // 'load'` fetches again.
  expect(loads.map((count) => count())).toEqual([1, 2, 1])
  await awayFor(10)
  expect(loads.map((count) => count())).toEqual([2, 3, 1])

  // The session has ended overnight. Its user is asked to sign in only once they do something.
  storage.set('AuthorizationExpiry', Date.now())
  await awayFor(600)
  expect(loads.map((count) => count())).toEqual([2, 3, 1])
  storage.remove('AuthorizationExpiry')
  await awayFor(1)
  // A return without a session leaves the resource marked stale, so one minute away is now enough
  // for the first one too.
  expect(loads.map((count) => count())).toEqual([3, 4, 1])
})

it('renews a record without a sign of it, and keeps the old one if that fails', async () => {
  const { resource, answers, onFailure } = setUp()
  // Nothing has been loaded or set yet, so `renew` returns without a fetch.
  await resource.renew()
  expect(answers).toHaveLength(0)

  resource.set('old')
  const renewed = resource.renew()
  expect(resource).toMatchObject({ data: 'old', loading: false })
  answers[0]?.resolve('new')
  await renewed
  const failing = resource.renew()
  answers[1]?.reject(new ApiError('down'))
  await failing
  expect(resource).toMatchObject({ data: 'new', loading: false, failed: false })
  expect(onFailure).not.toHaveBeenCalled()
})
