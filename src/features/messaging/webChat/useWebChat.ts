/*
 * Leads the user from the permission question to the address of the hosted chat. asking starts
 * true, and answer takes the user's choice, requests the permissions, resolves the kind and fills
 * address, which stays empty until then. A refusal or a missing address ends in a toast and the
 * page's departure.
 */
import { reactive, ref } from 'vue'
import { tryRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { toast } from '@/platform/feedback'
import { setPageTitle, useOpener } from '@/platform/page'
import { requestAlbumPermission, requestCameraPermission, showAlbumPermissionModal } from '@/platform/permissions'
import { useUserStore } from '@/store/user'
import { createLogger } from '@/utils/logger'
import { launchAddress, needsPerson } from './launch'
import { WEB_CHAT_KINDS, type WebChatKind, type WebChatQuery } from './openWebChat'

const log = createLogger('webChat')

const LEAVE_AFTER_MS = 500

export const PERMISSION_NOTICE = {
  title: '温馨提示',
  confirmText: '允许',
  cancelText: '不允许',
  desc: [
    '咨询过程中可能需要拍照或从相册选择图片，系统将向您申请相册与摄像头（相机）权限。',
    '上述权限仅在您发送或上传图片时使用，不会用于其他用途。',
    '',
    '是否允许并继续？',
  ].join('\n'),
}

/**
 * The album is requested only after the camera is granted. A rejection of either is logged and
 * becomes false, so the caller needs no catch.
 */
async function mayUsePictures() {
  try {
    await requestCameraPermission()
    await requestAlbumPermission()
    return true
  } catch (error) {
    log.warn('未授权相册/拍照', error)
    return false
  }
}

/**
 * Gives undefined when a kind that needs a person has no member id or the request brings no data;
 * the caller then reports a failed load.
 */
async function addressOf(kind: WebChatKind, query: WebChatQuery<string>) {
  const user = useUserStore()
  const visit = { query, phone: user.userPhone, wechatUserId: user.weUserId ?? '' }
  if (!needsPerson(kind)) return launchAddress(kind, visit)

  const answer = query.member_id ? await tryRequest('getFamilyMember', { id: query.member_id }) : undefined
  return answer?.data ? launchAddress(kind, { ...visit, person: answer.data }) : undefined
}

/** Asks for the permissions that the chat needs and then gives its address; when it cannot, the page leaves. */
export function useWebChat({ type, ...query }: WebChatQuery<string> & { type?: string }) {
  const address = ref('')
  const asking = ref(true)
  const page = useLeave()
  const tellOpener = useOpener()

  function leave(reason: string) {
    toast(reason, { duration: 2000 })
    page.after(LEAVE_AFTER_MS)
  }

  async function answer(allowed: boolean) {
    asking.value = false
    const granted = allowed && (await mayUsePictures())
    // Back from the settings, the user answers again.
    if (allowed && !granted) asking.value = await showAlbumPermissionModal()
    // When the question is open again, this call ends here and the next answer goes through all
    // steps anew.
    if (asking.value) return
    if (!granted) return leave('未授权相册/拍照，无法咨询')
    // type is free text from the query. An unknown one finds no kind, so the address stays empty
    // and the page leaves.
    const kind = WEB_CHAT_KINDS.find((known) => known === type)
    await page.now(() => setPageTitle(kind === 'service' ? '咨询客服' : '咨询医生'))
    address.value = (kind && (await addressOf(kind, query))) ?? ''
    // The opener hears of the chat only once there is an address, so its onOpened callback does
    // not run for a failed load.
    if (address.value) await page.now(() => tellOpener('webChatOpened'))
    else leave('加载失败')
  }

  return reactive({ address, asking, answer })
}
