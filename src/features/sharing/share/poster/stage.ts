import { nextTick, type ComponentPublicInstance, type Ref } from 'vue'
import { toast } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { pollUntil, sleep } from '@/utils/async'
import { createLogger } from '@/utils/logger'
import { readRefValue, writeRefValue } from '@/utils/refValue'
import { generate } from '../generate'
import { systemShareImage } from '../systemShare'
import { cropImg } from './cropImg'
import { COVER_SIZE, type PosterData } from './description'

type PosterModal = { open(compose: boolean): void; close(): void; posterImageUrl: string } | null | undefined

/** Where a poster is made: the holder of the crop canvas, and the modal that is mounted while `showPoster` is on. */
export interface PosterStage {
  proxy: ComponentPublicInstance
  posterData: Ref<PosterData>
  showPoster: Ref<boolean>
  qrModalRef: Ref<PosterModal> | (() => PosterModal)
}

/** The template ref of a page's `CoverPoster`. */
export type PosterHost = Ref<{ stage: PosterStage } | undefined>

const MOUNT_WAIT_MS = 80
const IMAGE_WAIT = { tries: 21, everyMs: 300 }
const log = createLogger('poster')

async function openModal({ qrModalRef, showPoster }: PosterStage) {
  writeRefValue(showPoster, true)
  await nextTick()
  await nextTick()
  if (!readRefValue(qrModalRef)) await sleep(MOUNT_WAIT_MS)
  const modal = readRefValue(qrModalRef)
  if (modal) {
    modal.open(true)
    return true
  }
  log.warn('qrModalRef missing')
  writeRefValue(showPoster, false)
  toast('打开海报失败')
  return false
}

async function handToSystem({ qrModalRef }: PosterStage) {
  const modal = () => readRefValue(qrModalRef)
  const image = () => modal()?.posterImageUrl
  await whileHere(pollUntil(() => Boolean(image()) || !modal(), IMAGE_WAIT))

  const path = image()
  if (!path) {
    log.warn('海报图片生成超时，请手动保存分享')
    return false
  }
  modal()?.close()
  systemShareImage(path)
  return true
}

/**
 * Shows the poster; on the channel "other" its picture goes on to the system's share sheet.
 * Resolves with false when the poster did not open, or its picture was not ready in time for the sheet.
 */
export async function openPoster(poster: PosterData, stage: PosterStage, channel?: string) {
  stage.posterData.value = poster
  return (await openModal(stage)) && (channel !== 'other' || handToSystem(stage))
}

/** `openPoster` with a cover that has yet to be cropped. Rejects when that fails, or once the user has left. */
export async function presentPoster(poster: PosterData & { cover: string }, stage: PosterStage, channel?: string) {
  const cover = await generate(() => cropImg(poster.cover, COVER_SIZE.width, COVER_SIZE.height, stage.proxy))
  return openPoster({ ...poster, cover }, stage, channel)
}
