/*
 * Shares the invitation to a store's download as a poster: it creates the link, then opens the
 * poster on the given stage with the link as its QR code.
 */
import { settings } from '@/common/settings'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'
import { generate } from '@/features/sharing/share/generate'
import { openPoster, type PosterStage } from '@/features/sharing/share/poster/stage'
import type { ShareChannel } from '@/features/sharing/share/systemShare'
import { toast } from '@/platform/feedback'
import { ignoreApiError } from '@/utils/failure'
import type { DownloadChannel } from './channels'
import { createDownloadLink } from './downloadLink'

export async function shareInvitationPoster(channel: DownloadChannel, target: ShareChannel, stage: PosterStage) {
  // Handed over as a function, so that `generate` starts the work itself.
  const createLink = () =>
    createDownloadLink(channel).catch((error: unknown) => {
      toast('生成失败')
      return ignoreApiError(error)
    })
  const qrUrl = await generate(createLink)
  // No further message is needed, as a missing link has already been explained.
  if (!qrUrl) return

  const name = `${settings.appName} · ${channel.name}下载`
  await openPoster({ cover: defaultSharePicture, name, qrUrl }, stage, target)
}
