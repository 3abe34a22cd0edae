/*
 * Answers what staff may share of a lesson and when, and makes the codes and links for it. A
 * control changes the shared rules, and three handlers report them to the app. Sending windows are
 * kept per period in a map of their own.
 */
import type { ClassWindow } from '@/api/types/course'
import { asNumber, asText } from '@/utils/loose'
import { withQuery } from '@/utils/url'
import { refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { mapScene } from '../../seed/sharing/sceneCodes'

const rules = defineState(() => ({ funded: true, document: true, official_account: true, mp_send_live: true }))

/**
 * Merges the changes, so rules that are not named keep their setting.
 */
export const setShareRules = control(
  'courses/set-share-rules',
  'Choose what staff may share of a lesson',
  {
    funded: ask('The red-packet account has money', false),
    document: ask('Document links', true),
    official_account: ask('Service-account codes', true),
    mp_send_live: ask('Mini-program cards', true),
  },
  (changes: Partial<ReturnType<typeof rules>>) => void Object.assign(rules(), changes),
)

on('sendClassAuth', () => ({ allow: rules().funded }))

on('liveDocumentEnabled', () => ({ enabled: rules().document }))

on('getLiveShareSetting', () => ({ official_account: rules().official_account, mp_send_live: rules().mp_send_live }))

/** By period. */
const windows = defineState(() => new Map<string, ClassWindow>())

// A period without a window gives an empty object.
on('getLiveSendTime', ({ params }) => windows().get(asText(params.period_id)) ?? {})

on('putLiveSendTime', ({ params: { period_id, start_time, end_time } }) => {
  // Written as a negated "less than" so that unreadable dates are refused too: they parse to NaN,
  // which makes the comparison false. Equal times are refused as well.
  if (!(Date.parse(start_time) < Date.parse(end_time))) refuse('时间范围不正确')
  // A new window replaces the earlier one of the period.
  windows().set(period_id, { start_time, end_time })
})

on('QrCodeMapForClass', ({ params: { value, expire } }) => ({
  id: mapScene({ value: value || refuse('缺少页面路径'), expire: asNumber(expire) }),
}))

on('getFeishuLink', ({ params }) => ({ link: `https://docs.qihe.invalid/lesson?${params.value}` }))

on('liveDocumentUrlLink', ({ params }) => ({ url: withQuery('https://docs.qihe.invalid/open', { to: params.url }) }))
