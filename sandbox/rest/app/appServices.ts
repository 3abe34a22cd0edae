/*
 * Tells the app whether a newer release exists and serves placeholder packages for it. The publish
 * control stores one release in shared state, and the update check builds its answer from that.
 */
import type { UpdateCheckAnswer } from '@/api/types/app'
import { refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { web } from '../../core/web'

type Release = Partial<UpdateCheckAnswer> & { version: string }

const newest = defineState((): { release?: Release } => ({}))

export const publishRelease = control(
  'account/publish-release',
  'Publish a newer version of the app; the home page finds it at its next start',
  {
    version: ask('Version', '1.2.0'),
    mandatory_update: ask('Mandatory', false),
    hot_update: ask('Installs inside the app', false),
  },
  (release: Release) => void (newest().release = release),
)

on('checkApp', ({ params, origin }) => {
  const { release } = newest()
  // Versions are compared for equality, not order: once 1.2.0 is published, any app that reports
  // another version is offered it.
  if (!release || release.version === params.version) return { need_update: false }
  const packageUrl = `${origin}/releases/${release.version}`
  // The values here are defaults. The release is spread last, so a published mandatory_update of
  // true replaces the false above it.
  return {
    need_update: true,
    mandatory_update: false,
    update_tips: true,
    update_content_list: [
      '直播间更流畅，弱网下也能稳定观看',
      '订单详情可以直接查看物流进度',
      '修复了部分机型收不到消息提醒的问题',
    ],
    download_url: params.app_type === 'android' ? `${packageUrl}/app.apk` : '',
    hot_update: false,
    hot_update_pkg_url: `${packageUrl}/app.wgt`,
    ...release,
  }
})

// Whatever file is requested, the body is just the version as text.
web.get('/releases/:version/:file', (context) => context.text(context.req.param('version')))

on('bindJPush', ({ params }) => {
  if (!params.reg_id || !params.user) refuse('reg_id 和 user 不能为空', { code: 400000 })
})
