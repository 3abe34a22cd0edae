import { expect, it, vi } from 'vitest'
import { deferred, inPage } from '@testing/scope'
import { ApiError } from '@/utils/failure'
import { useResource } from './useResource'

function setUp() {
  const answers: ReturnType<typeof deferred<string | undefined>>[] = []
  const onFailure = vi.fn()
  const { result: resource, leave } = inPage(() =>
    useResource(
      () => {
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
  const [older, newer] = [resource.load(), resource.reload()]
  expect(resource.data).toBeUndefined()

  answers[1]?.resolve('new choice')
  await newer
  answers[0]?.reject(new ApiError('refused'))
  await older
  expect(resource).toMatchObject({ data: 'new choice', loading: false, failed: false })
  expect(onFailure).not.toHaveBeenCalled()
})
