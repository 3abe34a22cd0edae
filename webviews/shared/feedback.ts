import { shallowReactive, shallowRef } from 'vue'

const TOAST_MS = 2000

export interface ModalOptions {
  title?: string
  content: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
}

interface OpenModal extends Required<ModalOptions> {
  answer(confirmed: boolean): void
}

// What `FeedbackLayer` shows; a page places that component once.
export const toastText = shallowRef('')
export const modalQueue = shallowReactive<OpenModal[]>([])

let toastTimer: ReturnType<typeof setTimeout> | undefined

export function toast(text: string) {
  toastText.value = text
  clearTimeout(toastTimer)
  toastTimer = setTimeout(() => (toastText.value = ''), TOAST_MS)
}

/** Resolves with whether the user confirmed. A modal asked for while another shows waits its turn. */
export function showModal(options: ModalOptions): Promise<boolean> {
  const { title = '提示', content, confirmText = '确定', cancelText = '取消', showCancel = true } = options
  return new Promise((resolve) => {
    function answer(confirmed: boolean) {
      modalQueue.shift()
      resolve(confirmed)
    }
    modalQueue.push({ title, content, confirmText, cancelText, showCancel, answer })
  })
}
