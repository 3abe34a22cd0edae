import type { PeriodLesson } from '@/api/types/course'
import { defaultLiveCoverUrl } from '@/features/sharing/share/defaultPictures'
import { toOssThumbnailUrl } from '@/features/sharing/uploads/thumbnail'
import { asText, firstText } from '@/utils/loose'

/** The badge for a lesson's display status; none for a status that this version does not know. */
export function stageOf(liveStatus: unknown) {
  const status = asText(liveStatus)
  if (status === '进行中' || status === '已开播') return '已开播'
  if (status === '已结束') return '已结束'
  return status === '下一课' || status === '未开播' || status.includes('预分享') ? '未开播' : undefined
}

export const coverOf = ({ cover }: PeriodLesson) => toOssThumbnailUrl(firstText(cover, defaultLiveCoverUrl))
