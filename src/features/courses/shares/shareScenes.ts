import { apiRequest } from '@/common/request'
import { generate } from '@/features/sharing/share/generate'
import { asRecord, firstText } from '@/utils/loose'
import { withQuery } from '@/utils/url'
import { landingPath, signUpPath } from '../cards/lessonCard'
import { fail, type ShareSubject, type ShareTerms } from './share'

/** The page that the share leads to. */
export function scenePath({ lesson, period, sharerId }: ShareSubject) {
  if (!lesson) return signUpPath(period.id, sharerId)
  return landingPath({ lesson, periodId: period.id, sharerId }) || fail('链接生成失败')
}

/** Maps a value to a scene code; "" when the answer holds none. A code with a class window must name its pharmacy. */
export async function requestScene(value: string, share: ShareSubject & ShareTerms) {
  const { pharmacyId, period, lesson, window, hours = 0 } = share
  const mapping = { value, is_new: true, expire: hours }
  const namesPharmacy = /(^|[?&])pharmacy_id=/.test(value)
  const { data } = await generate(() =>
    window
      ? apiRequest('QrCodeMapForClass', {
          ...mapping,
          ...window,
          value: namesPharmacy ? value : withQuery(value, { pharmacy_id: pharmacyId }),
          period_id: period.id,
          live_id: lesson?.id,
        })
      : apiRequest('QrCodeMap', mapping),
  )
  return firstText(asRecord(data).id, data)
}

export const createShareScene = async (share: ShareSubject & ShareTerms) =>
  (await requestScene(scenePath(share), share)) || fail('口命生成失败')
