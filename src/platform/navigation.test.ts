/*
 * Checks page opening, the way back and the page query against a fake phone, whose page stack and
 * recorded calls the tests set up and read.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { splitAddress } from '@/utils/url'
import { device } from './device'
import { toast } from './feedback'
import { currentPageQuery, goBack, hasPreviousPage, rootRoute, toPath } from './navigation'

it.each([
  ['the web, which decodes', true],
  ['a phone, which does not', false],
])('hands a page its values unchanged on %s', async (_, decodes) => {
  vi.spyOn(device.system, 'decodesPageQuery', 'get').mockReturnValue(decodes)
  // Half an emoji cannot be percent-encoded, so it has to arrive as U+FFFD; an undefined value is
  // dropped.
  await toPath('/pages/a?x=1', { name: 'a&b=#%41 +', obj: { k: '?' }, cut: '😀'.slice(0, 1), absent: undefined })

  // Plays the framework: on the web the values reach the page decoded, on a phone still encoded.
  const { query } = splitAddress(phone.navigations[0] ?? '', { decode: decodes })
  phone.pages.push({ route: 'pages/a', $page: { options: query } })
  expect(currentPageQuery()).toEqual({ x: '1', name: 'a&b=#%41 +', obj: '{"k":"?"}', cut: '\ufffd' })
})

it.each([
  ['navigateTo', true, 'pages/index/index'],
  ['reLaunch', false, 'pages/b'],
])('a page opened by %s has a way back: %s, although the old page still stands', (openType, expected, root) => {
  phone.pages.push({ route: 'pages/a' }, { route: 'pages/b', $page: { openType } })
  expect([hasPreviousPage(), rootRoute()]).toEqual([expected, root])
})

it('shows a toast again that the phone hides as it goes back, but no old one', async () => {
  vi.useFakeTimers()
  toast('保存成功')
  await goBack()
  // Outlasts the toast, so the second return must add none.
  vi.advanceTimersByTime(2000)
  await goBack()
  expect(phone.toasts).toEqual(['保存成功', '保存成功'])
})

it.each([
  ['another page has opened instead', 'pages/b', false],
  ['the page opens without a word', 'pages/a', true],
])('settles when the phone never calls back and %s', async (_, route, expected) => {
  vi.useFakeTimers()
  phone.dropsNavigations = true
  const opened = toPath('/pages/a?id=1')
  phone.pages.push({ route })
  // Runs the 5000 ms fallback, which compares paths without the query: "/pages/a" matches the
  // route "pages/a", but not "pages/b".
  await vi.runAllTimersAsync()
  expect(await opened).toBe(expected)
})
