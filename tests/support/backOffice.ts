/*
 * Opens back-office pages the way staff reach them, through an entry of the account page, and
 * works their tabs and option sheets. `inBinjiang` gives options to hand to `openFromMine`, and
 * looks its pharmacy up at the time of the call. `openTab` and `chooseOption` then act on the page
 * that has opened.
 */
import { pharmacies, PharmacyId } from '../../sandbox/seed/pharmacy/pharmacies'
import type { App, OpenOptions } from './App'

export const MINE = '/pages/mine/index'

/** The manager, at work in the second pharmacy. */
export const inBinjiang = (): OpenOptions => ({
  as: 'manager',
  storage: { drugStore: pharmacies().get(PharmacyId.order), drugStoreId: PharmacyId.order },
})

/**
 * The default counts only when no options are given at all: options without `as` do not fall back
 * to the admin.
 */
export async function openFromMine(app: App, entry: string, options: OpenOptions = { as: 'admin' }) {
  await app.open(MINE, options)
  await app.tap(entry)
}

export const openTab = (app: App, name: string) => app.page.getByRole('tab', { name, exact: true }).click()

/** Chooses in the sheet of an `OptionField`. */
export async function chooseOption(app: App, label: string, name: string) {
  // Anchored at the start only, so the button's name may go on after the label: "门店" finds
  // "门店：西湖店". Characters special to a pattern act as such in `label`.
  await app.tap(new RegExp(`^${label}`))
  await app.page.getByRole('radio', { name, exact: true }).click()
}
