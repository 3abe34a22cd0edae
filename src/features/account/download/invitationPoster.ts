import { settings } from '@/common/settings'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'
import { generate } from '@/features/sharing/share/generate'
import { cropCover, openPoster, type PosterStage } from '@/features/sharing/share/poster/stage'
import type { ShareChannel } from '@/features/sharing/share/systemShare'
import { toast } from '@/platform/feedback'
import { ignoreApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import type { DownloadChannel } from './channels'
import { createDownloadLink } from './downloadLink'

const log = createLogger('appDownload')

export async function shareInvitationPoster(channel: DownloadChannel, target: ShareChannel, stage: PosterStage) {
  const createLink = () =>
    createDownloadLink(channel).catch((error: unknown) => {
      toast('生成失败')
      return ignoreApiError(error)
    })
  const qrUrl = await generate(createLink)
  if (!qrUrl) return

  const makeCover = () =>
    cropCover(defaultSharePicture, stage).catch((error: unknown) => {
      log.warn('the poster goes without its cover', error)
      return ''
    })
  const cover = await generate(makeCover)
  await openPoster({ cover, name: `${settings.appName} · ${channel.name}下载`, qrUrl }, stage, target)
}
