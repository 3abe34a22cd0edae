/*
 * Supplies the personal page with its two counters, and the app with fixed settings for its order
 * mini program and for installation guides by phone brand.
 */
import { on } from '../../core/rest'
import type { Table } from '../../core/state'
import { browseHistory, favourites, type Mark } from '../../seed/account/collections'

on('getMyoverview', ({ user }) => {
  const count = (marks: Table<Mark>) => marks.rows.filter((mark) => mark.user_id === user.id).length
  return { browse_history_count: count(browseHistory()), collection_count: count(favourites()) }
})

on('getOrderApp', () => ({ org_id: 'gh_5a4d00000004', app_id: 'wx5a4d0000000000d4' }))

const guide = (store: string) => `https://help.qihe.invalid/install/${store}.mp4`

// The entries differ in shape on purpose of the reader's care: xiaomi wraps its address in an
// object, and yingyongbao has a method but no video.
on('getAppDownloadConfig', () => ({
  huawei_harmonyos: { video_url: guide('harmony') },
  huawei_android: { video_url: guide('huawei') },
  ios: { method: 'market', video_url: guide('ios') },
  xiaomi: { video_url: { url: guide('xiaomi') } },
  oppo: { video_url: guide('oppo') },
  vivo: { video_url: guide('vivo') },
  honor: { share_platforms: ['wechat'], video_url: guide('honor') },
  yingyongbao: { method: 'yyb' },
}))
