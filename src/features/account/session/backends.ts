import { reactive, ref } from 'vue'
import { getEnvSystemId, type EnvId, type ApiHeaderMode } from '@/common/environments'
import { endSession, leaveSession } from '@/common/session'
import { useLongPress } from '@/composables/useLongPress'
import { offAll } from '@/platform/events'
import { chooseAction, toast } from '@/platform/feedback'
import { LOGIN_PATH, reLaunch } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import type { StorageKey } from '@/platform/storageKeys'

export const announceEnvironment = (id: EnvId) => toast(`已切换为${id}号系统`)

/** Switching to another environment signs the user out and clears all storage. */
export async function switchEnvironment(id: EnvId) {
  if (id === getEnvSystemId()) return toast(`当前已是${id}号`)

  offAll('loginUpdata')
  await leaveSession(() => {
    storage.set('env_systeam', id)
    return reLaunch(LOGIN_PATH)
  })
  announceEnvironment(id)
}

/** The developers' hidden choice of backend. Bind `pressListeners` with `v-on` to the element that hides it. */
export function useBackendPicker({ keep, onSwitch }: { keep?: readonly StorageKey[]; onSwitch?: () => void } = {}) {
  const mode = ref(storage.get('apiHeader') ?? 'pro')

  async function choose() {
    const choice = await chooseAction<ApiHeaderMode>(['test', 'dev', 'pro'])
    if (!choice || choice === mode.value) return
    mode.value = choice
    void endSession({ keep })
    storage.set('apiHeader', choice)
    onSwitch?.()
  }

  return reactive({ mode, pressListeners: useLongPress(choose) })
}
