import { accentStrongColor } from '@/utils/theme'
import { isHarmonyOS } from './system'

export interface ToastOptions {
  icon?: 'none' | 'success' | 'error'
  duration?: number
  /** Block taps while it shows. */
  mask?: boolean
}

/** The loading overlay of a task. */
interface Cover {
  title: string
  /** Blocks taps while it shows. */
  mask: boolean
  isPageOnTop: () => boolean
}

// Toast and cover share one slot, except on HarmonyOS.
let lastToast = { title: '', icon: 'none' as ToastOptions['icon'], endsAt: 0 }
let shownCover: Cover | undefined
let covers: Cover[] = []
let openDialogs = 0

/** No cover stands over a dialog that asks the user something, nor over another page. */
const currentCover = () => (openDialogs ? undefined : covers.filter((cover) => cover.isPageOnTop()).pop())
const restOfToast = () => lastToast.endsAt - Date.now()

export function toast(title: string, { icon = 'none', duration = 1500, mask = false }: ToastOptions = {}) {
  hideCover()
  lastToast = { title, icon, endsAt: Date.now() + duration }
  uni.showToast({ title, icon, duration, mask })
  // Most tasks end with their toast. One that goes on gets its cover back.
  setTimeout(drawCover, 50)
}

function hideCover() {
  // Hiding an overlay that is not there would close a fresh toast.
  if (shownCover) uni.hideLoading()
  shownCover = undefined
}

/** Shows the cover that the page on top should have now, or none. */
function drawCover() {
  const cover = currentCover()
  if (!cover) return hideCover()
  if (cover === shownCover) return

  const { title, icon } = lastToast
  const duration = restOfToast()
  if (duration > 0 && !isHarmonyOS()) {
    // Until the toast ends, it blocks the page in place of the cover.
    if (cover.mask) uni.showToast({ title, icon, duration, mask: true })
    setTimeout(drawCover, duration)
    return
  }
  shownCover = cover
  uni.showLoading({ title: cover.title, mask: cover.mask })
}

/** Shows the last toast for the rest of its time, if it has any left. */
export function resumeToast() {
  const { title, icon } = lastToast
  const duration = restOfToast()
  if (duration > 0) toast(title, { icon, duration })
}

export const toastSuccess = (title: string, options?: ToastOptions) => toast(title, { ...options, icon: 'success' })
export const toastError = (title: string, options?: ToastOptions) => toast(title, { ...options, icon: 'error' })

/** Covers a page until the function that it returns is called. */
export function coverPage(cover: Cover) {
  covers.push(cover)
  lastToast.endsAt = 0
  // By then a task that needs no answer has ended and the next one of a chain has begun, so nothing flashes.
  setTimeout(drawCover)
  return () => {
    covers = covers.filter((other) => other !== cover)
    setTimeout(drawCover)
  }
}

/** For another page on top. A phone may have hidden the cover by itself. */
export function restoreCover() {
  if (currentCover()) shownCover = undefined
  drawCover()
}

export interface ModalOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  confirmColor?: string
}

let openDialog: Promise<unknown> | undefined

async function showInTurn<T>(show: (answer: (value: T) => void) => unknown) {
  // #ifdef H5
  // The web runtime would replace an open dialog and never answer its caller. A phone shows both.
  while (openDialog) await openDialog
  // #endif
  openDialogs++
  drawCover()
  const answer = new Promise<T>(show).finally(() => {
    openDialog = undefined
    openDialogs--
    drawCover()
  })
  openDialog = answer
  return answer
}

const showModal = (options: ModalOptions & { showCancel?: false }) =>
  showInTurn<boolean>((answer) =>
    uni.showModal({
      confirmColor: accentStrongColor,
      ...options,
      success: (result) => answer(result.confirm),
      fail: () => answer(false),
    }),
  )

/** Shows a modal with two buttons and resolves with whether it was confirmed. */
export const confirm = (options: ModalOptions) => showModal(options)

const openAlerts = new Map<string | undefined, Promise<unknown>>()

/**
 * A modal with a single button; resolves when it has closed, be it by the button or by Android's back key. Several
 * requests may fail at once with the same text, which then shows only once.
 */
export async function alert(options: Omit<ModalOptions, 'cancelText'>) {
  const { content } = options
  const closed = openAlerts.get(content) ?? showModal({ ...options, showCancel: false })
  openAlerts.set(content, closed)
  await closed
  openAlerts.delete(content)
}

/** Shows an action sheet and resolves with the chosen item, or with undefined when it is dismissed. */
export const chooseAction = <T extends string>(items: readonly T[], { title }: { title?: string } = {}) =>
  showInTurn<T | undefined>((answer) =>
    uni.showActionSheet({
      ...(title && { title }),
      itemList: [...items],
      success: ({ tapIndex }) => answer(items[tapIndex]),
      fail: () => answer(undefined),
    }),
  )
