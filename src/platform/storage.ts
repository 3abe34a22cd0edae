import { createLogger } from '@/utils/logger'
import { storageKeys, type StorageKey, type StoredValue } from './storageKeys'

const log = createLogger('storage')

/** A value that is missing, empty, corrupt or of the wrong type reads as undefined. */
function read<K extends StorageKey>(key: K, name: string): StoredValue<K> | undefined {
  try {
    const value: unknown = uni.getStorageSync(name)
    return value !== '' && storageKeys[key](value) ? (value as StoredValue<K>) : undefined
  } catch (error) {
    log.warn(`读取本地 ${name} 缓存失败:`, error)
    return undefined
  }
}

const get = <K extends StorageKey>(key: K) => read(key, key)

/** Throws when the phone refuses the write. */
function set<K extends StorageKey>(key: K, value: StoredValue<K> | null) {
  uni.setStorageSync(key, value)
}

function remove(...keys: StorageKey[]) {
  keys.forEach((key) => uni.removeStorageSync(key))
}

/** Reads a value that is meant to be used once. */
function take<K extends StorageKey>(key: K) {
  const value = get(key)
  remove(key)
  return value
}

function clear({ keep = [] }: { keep?: readonly StorageKey[] } = {}) {
  const kept = keep.map((key) => [key, get(key)] as const)
  uni.clearStorageSync()
  for (const [key, value] of kept) if (value !== undefined) set(key, value)
}

/** One of a family of values, each stored under the family's key followed by an id. */
const item = <K extends StorageKey>(key: K, id: string | number) => ({
  get: () => read(key, `${key}${id}`),
  set: (value: StoredValue<K>) => uni.setStorageSync(`${key}${id}`, value),
  remove: () => uni.removeStorageSync(`${key}${id}`),
})

export const storage = { get, set, remove, take, clear, item }
