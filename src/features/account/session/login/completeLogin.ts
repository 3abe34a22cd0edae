import type { UserRecord } from '@/api/types/user'
import { tryRequest } from '@/common/request'
import { beginSession } from '@/common/session'
import { emit } from '@/platform/events'
import { toast } from '@/platform/feedback'
import { goBack, hasPreviousPage, MINE_PATH, redirectTo, switchTab } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { sleep } from '@/utils/async'
import { sameId } from '@/utils/loose'
import { offerPush } from '../signIn'
import { addBinding, userToExtend, type Identity } from '../userRecords'

function creditInstallSharer(user: UserRecord) {
  const sharer_id = storage.get('install_sharerId')
  const pharmacy_id = storage.get('install_pharmacyId')
  const period_id = storage.get('install_campPeriod')
  if (!sharer_id || !pharmacy_id || !period_id || sameId(sharer_id, user.phone_user_id)) return
  void tryRequest('bindWechatUser', { sharer_id, pharmacy_id, period_id, noMessageFor: ['dropped'] })
}

/** Stores the sign-in but does not navigate: the pharmacy selection does that when it hears `loginUpdata`. */
export function completeLogin(user: UserRecord, { service }: { service: boolean }) {
  beginSession(user)
  if (service) storage.set('service_login', '1')
  else storage.remove('service_login')

  offerPush(user)
  emit('loginUpdata')
  creditInstallSharer(user)
}

export function completeBinding(answer: UserRecord, identity: Identity, mode: { service: boolean }) {
  const stored = userToExtend(answer, { binding: true })
  if (!stored) return completeLogin(answer, mode)

  beginSession(addBinding(stored, answer, identity), { binding: true })
  emit('loginUpdata')
}

/** Goes back to the page that asked for the binding; the return path serves when that page is gone. */
export async function returnAfterBinding(text: string, returnPath?: string) {
  await sleep(50)
  const remembered = storage.take('wx_bind_return_url')
  const target = (returnPath || remembered || '').trim()
  const arrived = (hasPreviousPage() && (await goBack())) || (await redirectTo(target))
  if (!arrived) await switchTab(MINE_PATH)
  toast(text)
}
