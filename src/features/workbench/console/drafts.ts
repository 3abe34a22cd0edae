import { storage } from '@/platform/storage'

/** An item that a colleague decides may leave its draft behind. */
const MOST_DRAFTS = 50

const drafts = () => storage.get('console_drafts') ?? []

/** What a doctor has written on a chat's item and not sent yet. The console may close or replace the page at any moment. */
export function storedDraft<T>(item: string) {
  const others = () => drafts().filter((draft) => draft.item !== item)
  return {
    get: () => drafts().find((draft) => draft.item === item)?.written as T | undefined,
    set: (written: T) => storage.set('console_drafts', [{ item, written }, ...others()].slice(0, MOST_DRAFTS)),
    remove: () => storage.set('console_drafts', others()),
  }
}
