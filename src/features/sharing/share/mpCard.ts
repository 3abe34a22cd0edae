import { settings } from '@/common/settings'
import { toCardCover } from '@/features/sharing/uploads/thumbnail'
import { device } from '@/platform/device'
import type { MiniProgramCard } from '@/platform/device/wechat'
import { ignore } from '@/utils/async'

/** Sends a page of the app's own mini program to a WeChat chat. WeChat itself tells how that went. */
export const sendMpCard = ({ path, title, imageUrl }: Pick<MiniProgramCard, 'path' | 'title' | 'imageUrl'>) =>
  device.wechat
    .shareMiniProgram({
      id: settings.miniProgramId,
      webUrl: settings.webFront,
      path,
      title,
      imageUrl: toCardCover(imageUrl),
    })
    .catch(ignore)
