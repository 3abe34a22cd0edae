import { openLinkedPage } from '@/features/app/links/funnel'
import { device } from '@/platform/device'
import { isTabPath, openAddress, toPath } from '@/platform/navigation'
import { mayLeadAway } from '@/platform/leadAway'
import { asRecord } from '@/utils/loose'
import { splitAddress } from '@/utils/url'
import { log } from './log'
import { readPushTarget } from './pushTarget'

/** The order list is in the app's own tab bar but is no native tab page. It too is opened alone on the stack. */
const ORDER_LIST_PATH = '/pages/mine/myOrders/index'

function clearBadge() {
  try {
    device.push.clearBadge()
  } catch (error) {
    log.warn('【极光推送】清除角标失败', error)
  }
}

async function openTarget(address: string) {
  const { path } = splitAddress(address)
  const inTabBar = isTabPath(path) || path === ORDER_LIST_PATH
  if (!inTabBar && (await openLinkedPage(address))) return
  if (!(await mayLeadAway())) return
  const switched = inTabBar && (await toPath(path, {}, { method: 'switchTab' }))
  if (!switched) await openAddress(address, 'reLaunch')
}

/** Opens the page of a tapped notification, whose data is a record or its JSON text. Never rejects. */
export async function handlePushClick(data: unknown) {
  try {
    const payload = asRecord(data && typeof data === 'string' ? JSON.parse(data) : data)
    log.info('【极光推送】通知点击')
    clearBadge()
    const address = readPushTarget(payload)
    // The query may hold an order number or a token, which do not belong in a log.
    log.info('点击通知需要跳转到的页面', splitAddress(address).path)
    await openTarget(address)
  } catch (error) {
    log.error('【极光推送】处理通知点击失败', error)
  }
}
