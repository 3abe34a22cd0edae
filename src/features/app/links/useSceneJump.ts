/*
 * Turns a scene code into a page: it asks the server what the code stands for, plans the page and
 * the values that go with it, stores those values and only then replaces the jumper. The steps of
 * `jump` share one try, so a failure in them ends in the returned `failure` ref, which may carry a
 * retry that starts `jump` again. A code that leads back to the jumper makes `jump` call itself
 * one level deeper.
 */
import { ref } from 'vue'
import { apiRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useLatest } from '@/composables/useLatest'
import { alert } from '@/platform/feedback'
import { HOME_PATH, isTabPath, reLaunch } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { ApiError, failureText } from '@/utils/failure'
import { asRecord, firstText, isPresent } from '@/utils/loose'
import { withQuery } from '@/utils/url'
import { leadAway, openLinkedPage } from './funnel'
import {
  isMemberInvitation,
  parseSceneValue,
  planScene,
  rememberScene,
  SCENE_KEYS,
  type ScenePlan,
  type SceneValue,
} from './scenePlan'

export type JumperQuery = Partial<Record<'scene' | 'out' | 'pharmacy_id', string>>

const JUMPER_PATH = '/pages/index/jumper'
const OUTSIDE_AUTH_PATH = '/pages/index/homeAuth/index'
/** A scene code may lead to the jumper with another code. The limit stops a code that leads to itself. */
const DEEPEST_NESTING = 3

const describe = (error: unknown) =>
  failureText(error, firstText(asRecord(error).message, error, '网络异常，请稍后重试'))

function readValue(data: unknown) {
  try {
    return parseSceneValue(data)
  } catch (error) {
    void alert({ content: `解析查询参数错误${describe(error)}` })
    throw error
  }
}

async function store(values: ScenePlan['remember']) {
  try {
    rememberScene(values)
  } catch (error) {
    await alert({ content: '缓存设置失败' })
    throw error
  }
}

async function redirect(address: string) {
  const opened = isTabPath(address)
    ? await leadAway(() => openLinkedPage(address, 'reLaunch'))
    : await openLinkedPage(address, 'redirectTo')
  if (!opened) throw new Error('页面不存在')
}

/**
 * The values are stored first because the page that opens may read them from storage as it sets
 * up. If storing fails, no page opens.
 */
async function follow({ remember, path, query }: ScenePlan) {
  await store(remember)
  const pairs = Object.entries(query).flatMap(([key, value]) => (isPresent(value) ? `${key}=${value}` : []))
  await redirect(`${path}?${pairs.join('&')}`)
}

/** Resolves a scene code and replaces the jumper with its page. The result holds what to show when that fails. */
export function useSceneJump(query: JumperQuery) {
  const failure = ref<{ message: string; additionalInfo: Record<string, unknown>; onRetry?: () => unknown }>()
  // One check serves the first jump, the nested ones and the retries, so an answer that comes
  // after it has lapsed stores nothing and opens nothing.
  const isStillOpen = useLatest().begin()

  async function jump({ scene = '', out, pharmacy_id }: JumperQuery, depth: number) {
    let value: SceneValue | undefined
    failure.value = undefined
    try {
      // Values of an earlier code must go before this one adds its own, or a key that it lacks
      // would keep the old value.
      storage.remove(...SCENE_KEYS)
      if (out) {
        await store({ live_scene: scene, pharmacy_id })
        return await redirect(withQuery(OUTSIDE_AUTH_PATH, { scene, pharmacy_id }))
      }
      if (!scene) throw new ApiError('缺少跳转地址')

      const { data } = await apiRequest('QrCodeGet', { id: scene })
      if (!isStillOpen()) return
      value = readValue(data)

      if (isMemberInvitation(value)) {
        storage.set('memberSharer', value.query)
        // The home page offers the invitation.
        if (isSignedIn()) return void (await leadAway(() => reLaunch(HOME_PATH)))
      }
      // Depths run from 0 to 3, so the fourth code in a row that still names the jumper throws. A
      // nested jump catches its own failure, so this one does not overwrite it.
      if (value.path !== JUMPER_PATH) await follow(planScene(scene, value))
      else if (depth < DEEPEST_NESTING) await jump(value.query, depth + 1)
      else throw new Error('页面不存在')
    } catch (error) {
      failure.value = {
        message: (error instanceof ApiError ? 'QrCodeGet接口：' : 'QrCodeGet接口JS：') + describe(error),
        additionalInfo: {
          页面: '中转页',
          ...(value && { 参数: value }),
          code_id: scene,
          环境: storage.get('apiHeader') ?? 'pro',
        },
        // The server may resolve the code next time. What it stands for stays the same.
        ...(scene && error instanceof ApiError && { onRetry: () => jump({ scene }, depth) }),
      }
    }
  }

  void jump(query, 0)
  return failure
}
