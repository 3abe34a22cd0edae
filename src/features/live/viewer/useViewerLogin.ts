/*
 * Keeps needsLogin in step with the login sheet, and offers a dialog that leads to the WeChat
 * binding. Putting the login off in the sheet leaves the page, while declining the dialog keeps
 * the viewer where they are.
 */
import { nextTick, reactive, ref, type Ref } from 'vue'
import { openWechatBind } from '@/common/request/bindPrompts'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { confirm } from '@/platform/feedback'
import { goBackOrHome } from '@/platform/navigation'

export interface LoginSheet {
  open(offer: 'wechat'): void
  close(): void
}

/** The two ways in which the room asks for WeChat: the sheet before entering, and a modal for the page's actions. */
export function useViewerLogin(sheet: Ref<LoginSheet | undefined>, selfPath: string) {
  const needsLogin = ref(false)
  const prompt = useBusy()

  async function showViewerLoginSheet() {
    needsLogin.value = true
    // Lets the change of needsLogin render first, so that a sheet that depends on it is in the
    // ref.
    await nextTick()
    sheet.value?.open('wechat')
  }

  function closeSheet() {
    needsLogin.value = false
    sheet.value?.close()
  }

  function handleLoginLater() {
    // Without this check, the event would also close the page when no login is being asked for
    // here.
    if (!needsLogin.value) return
    closeSheet()
    void goBackOrHome()
  }

  const promptWechatLogin = () =>
    prompt.run(async () => {
      const agreed = await confirm({ title: '提示', content: '此功能需要微信授权', confirmText: '去授权' })
      if (agreed) await openWechatBind(selfPath)
    })

  useAppEvent('loginLater', handleLoginLater)
  return reactive({ needsLogin, showViewerLoginSheet, closeSheet, promptWechatLogin })
}
