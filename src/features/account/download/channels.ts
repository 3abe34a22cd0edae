/*
 * Turns the server's loosely typed download settings into the rows of the download page. Each
 * entry is matched with the table of known stores by its key, and its texts, addresses and share
 * targets are then normalised. What does not match is dropped, so a new store needs an entry in
 * the table first.
 */
import type { ShareChannel } from '@/features/sharing/share/systemShare'
import { asList, asRecord, firstText, isRecord, type LooseRecord } from '@/utils/loose'

interface AppStore {
  key: string
  name: string
  logo: string
}

export interface DownloadChannel extends AppStore {
  /**
   * The server's key, which can differ from `key`: the store "ios" has the key "apple", which
   * names its logo.
   */
  configKey: string
  shareKind: 'openinstall' | 'yyb'
  sharePlatforms: ShareChannel[]
  /** The installation guide; "" without one. */
  video_url: string
  video_cover: string
}

const store = (key: string, name: string): AppStore => ({ key, name, logo: `/static/images/stores/${key}.svg` })

const STORES = new Map([
  ['vivo', store('vivo', 'vivo')],
  ['oppo', store('oppo', 'OPPO')],
  ['xiaomi', store('mi', '小米')],
  ['honor', store('honor', '荣耀')],
  ['yingyongbao', store('yingyongbao', '应用宝')],
  ['ios', store('apple', '苹果')],
  ['huawei_android', store('huawei', '华为安卓')],
  ['huawei_harmonyos', store('harmony', '华为鸿蒙')],
])

const TARGETS = new Map<string, ShareChannel>([
  ['wechat', 'wechat'],
  ['wecom', 'other'],
])

const keyword = (value: unknown) => firstText(value).toLowerCase()
/**
 * Takes the address as plain text or as a record with a `url`.
 */
const addressOf = (value: unknown) => firstText(value, asRecord(value).url)

function targetsOf(platforms: unknown) {
  const targets = asList(platforms).flatMap((platform) => TARGETS.get(keyword(platform)) ?? [])
  // The set removes repeats and keeps the server's order: two "wecom" give one "other". If no
  // platform is known, every target is offered.
  return [...new Set(targets.length ? targets : TARGETS.values())]
}

/** The known stores, in the server's order. */
export function toDownloadChannels(config: LooseRecord) {
  return Object.entries(config).flatMap(([configKey, setting]): DownloadChannel[] => {
    const known = STORES.get(configKey)
    if (!known || !isRecord(setting)) return []
    return [
      {
        ...known,
        configKey,
        shareKind: keyword(setting.method) === 'market' ? 'openinstall' : 'yyb',
        sharePlatforms: targetsOf(setting.share_platforms),
        video_url: addressOf(setting.video_url),
        video_cover: addressOf(setting.video_cover),
      },
    ]
  })
}
