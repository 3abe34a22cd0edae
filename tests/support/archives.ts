/*
 * Drives the archive pages and checks what came of it. The openers and tap helpers work on the
 * page through `App`, while `codeOf`, `newest` and `lastSent` read the sandbox's own tables and
 * request log, which live in the same process as the test. A journey therefore opens an archive,
 * taps in its cards or sections, and then compares the row or the request without going through
 * the screen.
 */
import { expect } from '@playwright/test'
import type { Id } from '@/api/types/common'
import type { Table } from '../../sandbox/core/state'
import { requestsTo } from '../../sandbox/core/traffic'
import { archives } from '../../sandbox/seed/archives/archives'
import type { App, OpenOptions } from './App'
import { cardOf, SUB_PAGES } from './trainees'

export const ARCHIVE_LIST = '/pages/live/files/studentList/archiveManagement'
/**
 * The last segment is spelled as the route has it; `pageSamples` uses the same spelling as a key.
 */
export const ARCHIVE_FORM = `${SUB_PAGES}/acrchivePackage`
/**
 * `leaveWebChat` compares this with `app.route.path` as a whole, so it carries the leading slash
 * and no query.
 */
export const WEB_CHAT = '/pages/webView/index'
export const QUESTIONNAIRE = '/pages/salesManage/userQuestionnaire'

export const tapOnCard = (app: App, card: string, name: string) =>
  cardOf(app, card).getByRole('button', { name, exact: true }).click()

/**
 * The heading is matched by part of its name: "资料" would also find a card headed "基本资料". A click
 * needs a single match, so pass enough of the title to tell the cards apart.
 */
export const section = (app: App, title: string) =>
  app.page.locator('.app-card').filter({ has: app.page.getByRole('heading', { name: title }) })

export const tapInSection = (app: App, title: string, name: string) =>
  section(app, title).getByRole('button', { name, exact: true }).click()

/** Taps an option of a health question or of the sign data. */
export const answer = (app: App, question: string, option: string) =>
  app.page.getByLabel(question, { exact: true }).getByText(option, { exact: true }).click()

/** Two taps in one go, before the page can answer the first. */
export const tapTwice = (app: App, name: string) =>
  app
    .button(name)
    .first()
    .evaluate((button: HTMLElement) => [button.click(), button.click()])

export const codeOf = (id: number) => archives().get(id).code ?? ''

/**
 * Goes by position, not by the highest id: the last of `rows` is taken, then fetched again through
 * `get` by its id.
 */
export const newest = <Row extends { id: Id }>(table: Table<Row>) => table.get(table.rows.at(-1)?.id)

/**
 * Gives `undefined` as long as no request to this entry has been recorded. Poll it when the
 * request may still be on its way.
 */
export const lastSent = (name: Parameters<typeof requestsTo>[0]) => requestsTo(name).at(-1)?.params

/**
 * The values travel nested under `params`, which is how this page's row in `pageSamples` passes
 * them too. Of the `OpenOptions` just `as` and `storage` are read, since the query is put together
 * here.
 */
export const openArchive = (
  app: App,
  shareId: number,
  { type = '修改', role = '客服', as = 'service', storage }: { type?: string; role?: string } & OpenOptions = {},
) => app.open(ARCHIVE_FORM, { as, storage, query: { params: { shareId, type, role, phone_user_id: 101 } } })

/** The chat first asks for permissions; declining them leads back to the page that opened it. */
export async function leaveWebChat(app: App) {
  await app.answerModal('是否允许并继续', '不允许')
  // The tap only sets off the way back, so the route is polled; without this the caller could go
  // on while the chat is still on top.
  await expect.poll(() => app.route.path).not.toBe(WEB_CHAT)
}
