/*
 * Decides from an error's texts whether to offer a chat with customer service, and fetches the
 * agent for it. Each change of the texts starts a new look-up, whose parsed answer `openChat`
 * later hands to the conversation page.
 */
import { computed, ref, watch } from 'vue'
import type { ChatTarget } from '@/api/types/im'
import { apiRequest } from '@/common/request'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { createLogger } from '@/utils/logger'
import { asksForContact, parseServiceContact } from './errorContact'

const log = createLogger('ErrorPage')

/** Looks up the user's customer-service agent whenever the error's texts advise contacting one. */
export function useServiceContact(error: { title: string; message: string }) {
  const contact = ref<ChatTarget | null>(null)
  const busy = ref(false)
  const asked = computed(() => asksForContact(error.title, error.message))
  // Also true during the look-up; a tap that comes before the agent is known gets the toast.
  const offered = computed(() => asked.value && (busy.value || contact.value !== null))

  async function lookUp() {
    contact.value = null
    if (!asked.value) return
    busy.value = true
    try {
      const answer = await apiRequest('getImInfo', { sharer_id: storage.get('live_sharer_id') ?? '' })
      contact.value = parseServiceContact(answer)
      if (!contact.value) log.warn('getImInfo 返回无法解析为会话参数')
    } catch {
      log.error('getImInfo 失败')
    } finally {
      busy.value = false
    }
  }

  function openChat() {
    if (!contact.value) return toast('暂无法联系客服')
    const { channelId, unionId, nickname } = contact.value
    // Stored before the page opens, as a plain copy instead of the reactive proxy.
    storage.set('wukong_chat_target', { ...contact.value })
    void toPath('/pages/message/conversation', { channelId, unionId, name: nickname })
  }

  // Immediate, since the error may already be there at set-up.
  watch([() => error.title, () => error.message], lookUp, { immediate: true })

  return { offered, busy, openChat }
}
