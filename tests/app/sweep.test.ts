import type { Page } from '@playwright/test'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { resetState } from '../../sandbox/core/state'
import { accessibilityFindings } from '../support/accessibility'
import { allPages } from '../support/allPages'
import { expect, test } from '../support/journey'

const always = { times: Infinity }

const situations = [
  { name: 'signed out, with no query', signedOut: true },
  { name: 'the server answers normally', showsSomething: true },
  { name: 'the server answers 500', arrange: () => failNext(always), nothingLoaded: true },
  { name: 'the server answers with data null', arrange: () => answerNext({ ...always, data: null }) },
  { name: 'the server does not answer', arrange: () => holdNext(always), silent: true },
]

/** Past a page's own delays; a silent server needs more steps, past the time-out and then the retries. */
const clockSteps = (silent = false) => (silent ? [11_000, 11_000, 11_000] : [2000])

const EMPTY_ON_PURPOSE = ['/pages/mine/messagePage', '/pages/staticResources/index/index']

const LEAKED_VALUE = /undefined|NaN|\[object Object\]|\bnull\b|Invalid Date|HTTP \d{3}|:fail/

/** A failed load must not look like an empty record. "暂无更多" only ends a list. */
const CLAIMS_EMPTINESS = /暂无(?!更多)/

/** They say "暂无" of something that they do not load. */
const NOTHING_TO_LOAD = [
  '/pages/live/files/studentList/sub_pages/chooseDoctor',
  '/pages/prescription/medicine',
  '/pages/salesManage/productLink/components/productItem',
]

/** What the page and its web views show, fields and toasts included. */
async function shownText(page: Page) {
  const read = () => {
    const fields = [...document.querySelectorAll<HTMLInputElement>('input, textarea')].map((field) => field.value)
    return [document.title, document.body?.innerText, ...fields, ...(window.shownToasts ?? [])].join('\n')
  }
  // A web view may be on its way out.
  const texts = await Promise.all(page.frames().map((frame) => frame.evaluate(read).catch(() => '')))
  return texts.join('\n')
}

/** Whether the page shows nothing under its title bar: no text, no picture and no web view. */
const isBlank = (page: Page) =>
  page.evaluate(() => {
    const body = document.querySelector<HTMLElement>('uni-page-body')
    return !body?.innerText.trim() && !document.querySelector('iframe, uni-page-body :is(img, video, canvas)')
  })

/** Pages opened one after another on the same phone find the app's code in its cache, which saves a quarter of the time. */
const PAGES_PER_PHONE = 8

for (let start = 0; start < allPages.length; start += PAGES_PER_PHONE) {
  const pages = allPages.slice(start, start + PAGES_PER_PHONE)
  const names = pages.map(({ path }) => path).join(', ')

  test(`strangers and a failing server do no harm to ${names}`, async ({ app, faults }) => {
    test.slow()
    await app.page.clock.install()

    for (const { path, sample } of pages) {
      for (const { name, signedOut, arrange, silent, showsSomething, nothingLoaded } of situations) {
        const where = `${path}: ${name}`
        await app.page.goto('about:blank')
        resetState()
        arrange?.()
        await app.open(path, signedOut ? {} : sample())

        for (const step of [0, ...clockSteps(silent)]) {
          await app.page.clock.fastForward(step)
          await app.quiet({ waitForAnswers: !silent })
          expect.soft(await shownText(app.page), where).not.toMatch(LEAKED_VALUE)
        }
        if (nothingLoaded && !NOTHING_TO_LOAD.includes(path))
          expect.soft(await shownText(app.page), where).not.toMatch(CLAIMS_EMPTINESS)
        if (showsSomething && !EMPTY_ON_PURPOSE.includes(path))
          await expect
            .configure({ soft: true })
            .poll(() => isBlank(app.page), { message: `${path}: the page is blank` })
            .toBe(false)
        if (showsSomething) expect.soft(await accessibilityFindings(app.page), `${path}: accessibility`).toEqual([])
        expect.soft(faults.splice(0), where).toEqual([])
      }
    }
  })
}
