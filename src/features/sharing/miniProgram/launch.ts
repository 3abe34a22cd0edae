/*
 * Opens the pharmacy's mini program through WeChat, after checking the page path and fetching the
 * program's ids. Each failure is turned into a toast and an error, so callers need only handle the
 * rejection.
 */
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { toast } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { getLiveStreamingAppInfo } from './ids'
import { fallbackWebUrl } from './paths'
import { missing, reportAs } from './report'

function explain(error: DeviceError) {
  if (error.code === 'no-wechat') {
    toast('未获取到微信分享服务')
    return new Error('weixin service missing')
  }
  if (error.code === 'no-share-services') toast('获取分享服务失败')
  else if (!error.cancelled) toast(error.message || '打开小程序失败')
  return error
}

/** Opens the pharmacy's mini program at a page. Every failure rejects, and all but a cancel have been shown. */
export async function launchLiveStreamingMiniProgram(page: string) {
  // The slash goes before the check, so "/" counts as a missing path just as "" does.
  const path = page.replace(/^\//, '')
  if (!path) throw missing('mini program path', '缺少小程序路径')

  const { orgId, appId } = await whileHere(
    withLoading(getLiveStreamingAppInfo, '加载中').catch(reportAs('getLiveStreamingApp', '获取小程序信息失败')),
  )
  if (!orgId && !appId) throw missing('mini program meta', '缺少小程序配置')

  try {
    await device.wechat.launchMiniProgram({ id: orgId, path, webUrl: fallbackWebUrl(path) })
  } catch (error) {
    throw explain(DeviceError.from(error))
  }
}
