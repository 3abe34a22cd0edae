import { confirm } from '@/platform/feedback'
import { holdsInput, isUserHeld } from '@/platform/leadAway'
import { currentPageFullPath, goBack, hasPreviousPage, LOGIN_PATH, topPage, toPath } from '@/platform/navigation'
import { saveWxBindReturnUrl } from '../signIn'

/** A page often sends several requests at once; all are refused, but the user is asked only once. */
function singlePrompt(content: string, confirmText: string, onConfirm: () => Promise<unknown>) {
  let open = false
  return async () => {
    if (open) return
    open = true
    const page = topPage()
    const confirmed = await confirm({ title: '提示', content, confirmText })
    open = false
    if (confirmed) await onConfirm()
    // Another page may be on top by now, and must not be closed. Nor must that of a live, a call or a half-filled form.
    else if (topPage() === page && hasPreviousPage() && !isUserHeld() && !holdsInput()) await goBack()
  }
}

/** Opens the WeChat binding, which leads back to `returnPath` afterwards. */
export function openWechatBind(returnPath = currentPageFullPath()) {
  saveWxBindReturnUrl(returnPath)
  return toPath(LOGIN_PATH, { act: 'bind-wx', return: returnPath || undefined })
}

export const askToAuthorizeWechat = singlePrompt('此功能需要微信授权', '去授权', () => openWechatBind())

export const askToBindPhone = singlePrompt('此功能需要绑定手机', '去绑定', () =>
  toPath(LOGIN_PATH, { act: 'bind-phone' }),
)
