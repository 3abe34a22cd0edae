import { defineStore } from 'pinia'
import type { ImConnectionConfig } from '@/api/types/im'

/** The state of the IM connection. No client is attached yet, so a sign-in is refused. */
export const useWukongImStore = defineStore('wukongIm', {
  state: () => ({ connected: false }),

  getters: {
    wukongImConnected: (state) => state.connected,
  },

  actions: {
    async login(_config: ImConnectionConfig): Promise<void> {
      throw new Error('IM 未连接')
    },

    async destroy() {
      this.$reset()
    },
  },
})
