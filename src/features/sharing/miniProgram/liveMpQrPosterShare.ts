import { generate } from '@/features/sharing/share/generate'
import { presentPoster, type PosterStage } from '@/features/sharing/share/poster/stage'
import { toast } from '@/platform/feedback'
import { userHasLeft } from '@/platform/whileHere'
import { createLogger } from '@/utils/logger'
import { getLiveStreamingMiniProgramQrCode, readLiveShare, type LiveShare } from './liveStreamingMpShare'

interface LivePosterOptions extends LiveShare {
  /** "other" hands the poster to the system's share sheet; anything else leaves it on show. */
  shareChannel?: string
}

const log = createLogger('liveMpQrPosterShare')

/** Makes the poster of a live room: its cover, its title and its mini-program code. Never rejects. */
export async function shareLivePoster(options: LivePosterOptions, stage: PosterStage) {
  const { liveId, sharerId, cover, title } = readLiveShare(options)
  if (!liveId || !sharerId) return

  try {
    const qrUrl = await generate(() => getLiveStreamingMiniProgramQrCode(options))
    await presentPoster({ cover, name: title, qrUrl, qrAsSunCodeImage: true }, stage, options.shareChannel)
  } catch (error) {
    log.error('生成失败', error)
    if (!userHasLeft(error)) toast('生成失败')
  }
}
