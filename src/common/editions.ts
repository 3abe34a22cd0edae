/*
 * Derives the edition from the app's display name and, from the edition, the site and address of
 * the legal pages. The edition code serves both as the key into the configured sites and as the
 * suffix of the page's path.
 */
import { toPath } from '@/platform/navigation'
import { webOriginOf } from '@/utils/url'
import { settings } from './settings'

export type EditionCode = 'qh' | 'wcm' | 'mt'

export const LegalKind = { privacy: 1, agreement: 2 } as const

export const getAppDisplayName = () => settings.appName

/**
 * A name that matches neither text counts as "qh".
 */
export function getEditionCode(name = getAppDisplayName()): EditionCode {
  if (name.includes('苇川莓')) return 'wcm'
  return name.includes('蔓汀') ? 'mt' : 'qh'
}

export const getLegalSiteBase = () => settings.legalSites[getEditionCode()]

/**
 * Anything but the agreement's 2, even no kind at all, leads to the privacy page.
 */
export const getLegalPageUrl = (kind?: number) =>
  `${getLegalSiteBase()}/${kind === LegalKind.agreement ? 'agreement' : 'privacy'}-${getEditionCode()}/`

/** Compares up to the "/" after the origin, so "<our origin>.example.com" and "<our origin>@example.com" do not pass. */
export const isOnLegalSite = (address: string) =>
  Object.values(settings.legalSites)
    .map(webOriginOf)
    .some((origin) => origin && `${address}/`.startsWith(`${origin}/`))

export const openLegalPage = (kind?: number) =>
  toPath('/pages/mine/subPackages/legalWeb/index', { type: kind === LegalKind.agreement ? kind : LegalKind.privacy })
