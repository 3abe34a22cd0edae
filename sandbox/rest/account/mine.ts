import { html } from 'hono/html'
import type { CourseRedPacketRecord } from '@/api/types/withdrawal'
import { paged } from '../../core/answers'
import { control } from '../../core/controls'
import { plainPage } from '../../core/html'
import { on } from '../../core/rest'
import { defineTable, type Table } from '../../core/state'
import { web } from '../../core/web'
import { browseHistory, favourites, type Mark } from '../../seed/account/collections'
import { accounts, type Account } from '../../seed/account/users'

on('getMyoverview', ({ user }) => {
  const count = (marks: Table<Mark>) => marks.rows.filter((mark) => mark.user_id === user.id).length
  return { browse_history_count: count(browseHistory()), collection_count: count(favourites()) }
})

const courseRedPackets = defineTable<CourseRedPacketRecord & { user_id: number }>()

export const awardCourseRedPacket = control(
  'award-course-red-packet',
  'Award a red packet for a course; the "我的" tab then lists "红包记录"',
  { account: 'customer' },
  ({ account }: { account: Account }) =>
    courseRedPackets().insert({ user_id: accounts[account].id, status: 'pending' }),
)

on('getRedPacket', ({ params, user }) => {
  const rows = courseRedPackets().rows.filter((row) => row.user_id === user.id && row.status === params.status)
  return paged(rows, params)
})

on('getOrderApp', () => ({ org_id: 'gh_5a4d00000004', app_id: 'wx5a4d0000000000d4' }))

const guide = (store: string) => `https://help.qihe.invalid/install/${store}.mp4`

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

/** The server's web login: it only reports that it is done. */
web.get('/userinfo', (context) =>
  context.html(
    plainPage('模拟网页登录', html`<button onclick="parent.postMessage([{ key: '666' }], '*')">完成登录</button>`),
  ),
)
