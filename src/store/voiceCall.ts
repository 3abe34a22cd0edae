import { defineStore } from 'pinia'
import { apiCatalog } from '@/api/catalog'
import { apiRequest, type ApiCallOptions } from '@/common/request'
import { watchAccount } from '@/common/request/tokens'
import { confirm } from '@/platform/feedback'
import { holdUser } from '@/platform/leadAway'
import { topPage, toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { ignore, pollUntil, sleep } from '@/utils/async'
import { END_TEXTS, type CallEndReason, type CallType } from '@/utils/callSignal'
import { ApiError, isRefusal } from '@/utils/failure'
import { MessageType } from '@/utils/imMessage'
import { toImUid, unionIdOfChannel, withoutImPrefix } from '@/utils/imUid'
import { createLogger } from '@/utils/logger'
import { asText, firstText } from '@/utils/loose'
import type { Query } from '@/utils/url'

const log = createLogger('voiceCall')

const CALL_PATH = '/pages/message/voiceCall'
const PAGE_WAIT = { tries: 200, everyMs: 50 }
/**
 * Until it hears of the end, the other phone rings on and is busy for everybody else. Whoever hangs up because the network
 * is gone, say in a lift, has it back within a minute.
 */
const REPEAT_END = { times: 20, everyMs: 3000 }

const HANG_UP_QUESTION = {
  title: '提示',
  content: '当前正在通话中，是否挂断并退出？',
  confirmText: '挂断并退出',
  cancelText: '继续通话',
}

export const askToHangUp = () => confirm(HANG_UP_QUESTION)

export interface IncomingInvite {
  channelId: string
  peerName?: string
  selfUid?: string
  peerUnionId?: string
  peerAvatar?: string
  wechat_user_uid?: string
  channel_name?: string
  customer_service_uid?: string
  callMode?: CallType
}

interface EndedCall {
  unionId?: string
  reason?: CallEndReason
  /** The two have talked. */
  answered?: boolean
}

function calleeQuery(invite: IncomingInvite) {
  const unlessBlank = (value?: string) => firstText(value) || undefined
  return {
    incoming: 1,
    channelId: invite.channelId,
    peerName: invite.peerName || '对方',
    selfUid: invite.selfUid ?? '',
    peerUnionId: invite.peerUnionId ?? '',
    channelUid: unlessBlank(invite.wechat_user_uid),
    peerAvatar: unlessBlank(invite.peerAvatar),
    channel_name: unlessBlank(invite.channel_name),
    customerServiceUid: unlessBlank(invite.customer_service_uid),
    callMode: invite.callMode === 'video' ? 'video' : undefined,
  }
}

interface CallState {
  phase: 'idle' | 'active'
  activeChannelId: string
  /**
   * Set while a call page is opening. Signals wait for it; otherwise the page could miss the end signal, or open twice.
   */
  opening?: Promise<unknown>
  /** The call that the app is opening its page for: one that the user began, or an invitation that came over IM. */
  openedCall?: Record<string, string>
}

export const useVoiceCallStore = defineStore('voiceCall', {
  state: (): CallState => ({ phase: 'idle', activeChannelId: '', opening: undefined, openedCall: undefined }),

  getters: {
    /** A call is ringing or running, be its page on top or under another one. */
    isCallOpen: ({ phase }) => phase === 'active',
  },

  actions: {
    SET_PHASE(phase: string) {
      this.phase = phase === 'active' ? 'active' : 'idle'
    },

    SET_ACTIVE_CHANNEL(channelId = '') {
      this.activeChannelId = channelId
    },

    enterCall({ channelId }: { channelId?: string }) {
      this.SET_PHASE('active')
      this.SET_ACTIVE_CHANNEL(channelId)
    },

    leaveCall() {
      this.SET_PHASE('idle')
      this.SET_ACTIVE_CHANNEL()
    },

    resetOnLogout() {
      this.leaveCall()
      this.openedCall = undefined
    },

    /**
     * Resolves with whether the page opens; if not, the peer is told. A caller passes its `invite`, which a busy peer
     * answers at once. Nothing opens if the caller leaves the chat before the invite has gone out.
     */
    openCallPage(query: Query, invite?: Promise<unknown>) {
      const page = topPage()
      const tellPeer = () =>
        void this.sendEndSignal({ unionId: firstText(query.unionId, query.peerUnionId), reason: 'failed' })
      const open = async () => {
        this.openedCall = Object.fromEntries(Object.entries(query).map(([key, value]) => [key, asText(value)]))
        const opened = topPage() === page && (await toPath(CALL_PATH, query))
        if (!opened) {
          this.openedCall = undefined
          tellPeer()
        }
        return opened
      }
      const giveUp = (error: unknown) => {
        // The peer's phone may ring all the same.
        if (error instanceof ApiError && error.unanswered) tellPeer()
        throw error
      }
      const opens = invite ? invite.then(open, giveUp) : open()
      this.opening = opens
        .then((opened) => opened && pollUntil(() => !this.openedCall, PAGE_WAIT), ignore)
        .finally(() => (this.opening = undefined))
      return opens
    },

    /** Gives the call once, to the page that was opened for it. */
    takeOpenedCall() {
      const call = this.openedCall
      this.openedCall = undefined
      return call
    },

    async handleIncomingInvite(invite: IncomingInvite) {
      if (!invite.channelId) return

      log.info('voiceCall/handleIncomingInvite url', CALL_PATH)
      if (!(await this.openCallPage(calleeQuery(invite))))
        createLogger('voiceCall/handleIncomingInvite').warn(CALL_PATH)
    },

    /**
     * Never rejects: the call page closes whether or not the peer can be told. The RTC service tells a peer who has answered.
     * That peer may soon call again, and a repeated signal would end the new call.
     */
    async sendEndSignal({ unionId, reason = 'end', answered }: EndedCall) {
      if (!unionId) return
      const signal = {
        union_id: unionId,
        content: END_TEXTS[reason] ?? END_TEXTS.end,
        type: MessageType.callSignal,
        send_im_uid: toImUid(storage.get('wukong_im_uid') ?? storage.get('userinfo')?.union_id),
      }
      const accountHasLeft = watchAccount(apiCatalog.wukongMessageSend)
      // The signal names no call, so it would end the next one with this peer too.
      const isOutdated = () => accountHasLeft() || unionIdOfChannel(this.activeChannelId) === withoutImPrefix(unionId)

      async function isSettled(options?: ApiCallOptions) {
        try {
          await apiRequest('wukongMessageSend', { ...signal, ...options })
          return true
        } catch (error) {
          createLogger('voiceCall/sendEndSignal').warn(reason, error)
          return isRefusal(error)
        }
      }

      if ((await isSettled()) || answered) return
      for (let left = REPEAT_END.times; left > 0; left--) {
        await sleep(REPEAT_END.everyMs)
        await this.opening
        if (isOutdated() || (await isSettled({ noMessage: true }))) return
      }
    },
  },
})

// The call's page hangs up as it closes.
holdUser(askToHangUp, () => useVoiceCallStore().isCallOpen)
