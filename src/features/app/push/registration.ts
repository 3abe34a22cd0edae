import { tryRequest } from '@/common/request'
import { hasToken } from '@/common/request/tokens'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { ignore, sleep } from '@/utils/async'
import { bindRequestOf, identityOf, type PushUser } from './identity'
import { log } from './log'

const READS = 6
const READ_EVERY_MS = 1000

/** The account that the device is for, and the one whose binding is on its way. */
let owner = ''
let binding = ''

async function pollRegistrationId() {
  for (let read = 1; read <= READS; read++) {
    const id = await device.push.registrationId().catch(ignore)
    if (id) return id
    if (read < READS) await sleep(READ_EVERY_MS)
  }
  return undefined
}

function skip(reason: string) {
  log.warn(reason)
  return false
}

/** Tells the server whose device this is, once the device has registered. Resolves with whether this call bound it. */
export async function bindPushRegistration(user: PushUser): Promise<boolean> {
  const alias = identityOf(user).alias
  owner = alias
  const id = await pollRegistrationId()
  if (!id) return skip('【极光推送】RegistrationID 仍为空，稍后可在设置页重试')
  storage.set('jpush_registration_id', id)

  const request = bindRequestOf(id, user)
  if (!request) return skip('【极光推送】绑定参数不完整，跳过绑定')
  if (!hasToken()) return skip('【极光推送】无登录 token，跳过绑定')
  // Another account may have taken over while the device registered.
  if (alias !== owner || alias === binding) return false

  binding = alias
  const answer = await tryRequest('bindJPush', { ...request, noMessageFor: ['dropped'] }).finally(() => {
    if (alias === binding) binding = ''
  })
  if (!answer) return skip('【极光推送】绑定失败')
  log.info('【极光推送】绑定成功')
  return true
}
