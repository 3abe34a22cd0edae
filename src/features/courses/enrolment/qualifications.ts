import { BadgeCheck, Building2, FileCheck, MonitorPlay, Tv, UserRoundCheck } from 'lucide-static'
import type { CourseMaterials } from '@/api/types/enrolment'
import { settings } from '@/common/settings'
import type { SaveWording } from '@/features/sharing/share/savePicture'
import { device } from '@/platform/device'
import { confirm } from '@/platform/feedback'
import { asText } from '@/utils/loose'
import { withLeadingSlash } from '@/utils/url'

/** How the pages that list the reviewed papers differ. */
export interface QualificationRules {
  /** The positions of the speaker's pictures. */
  speakerPictures: number[]
  /** Stands for the number of an approval, or the name of a station, that is missing. */
  unnamed: string
  /** A tap on an entry without a first picture does nothing, instead of showing a message. */
  quietWithoutPicture?: boolean
  saving?: SaveWording
}

export const LEAD_IN_RULES: QualificationRules = { speakerPictures: [1, 5], unnamed: '-' }

export const SIGN_UP_RULES: QualificationRules = {
  speakerPictures: [1],
  unnamed: '已审核',
  quietWithoutPicture: true,
  saving: {
    downloadFailed: '下载失败',
    async explainDenial() {
      const wanted = await confirm({ title: '需要授权', content: '请在设置中允许保存到相册权限' })
      if (wanted) device.permissions.openSettings()
    },
  },
}

export interface Qualification {
  icon: string
  title: string
  text: string
  /** What "查看详情" opens: the text, nothing, or a list of pictures (which may be empty). */
  details: 'text' | 'nothing' | string[]
}

const PICTURE_ENDING = /\.(png|jpe?g|gif|webp|bmp|svg)$/i

/** The server stores these pictures with or without an ending, and with or without a host. */
export function materialPicture(address: string, cmsBase = settings.cmsBase) {
  if (!address) return ''
  const named = address.replace(/^[^?]*/, (path) => (PICTURE_ENDING.test(path) ? path : `${path}.jpg`))
  return /^https?:\/\//.test(named) ? named.replace(/^http:/, 'https:') : cmsBase + withLeadingSlash(named)
}

export function qualificationsOf(materials: CourseMaterials, rules: QualificationRules): Qualification[] {
  function picturesAt(...positions: number[]) {
    const addresses = positions.map((at) => asText(materials.qualifications?.[at]))
    if (rules.quietWithoutPicture && !addresses[0]) return 'nothing'
    return addresses.flatMap((address) => materialPicture(address.trim()) || [])
  }

  const entry = (icon: string, title: string, text: string | undefined, details: Qualification['details']) => ({
    icon,
    title,
    text: text || '-',
    details,
  })

  const institution = materials.manager_entity_image?.image_url
  return [
    entry(MonitorPlay, '直播平台', materials.tv_entity_name, 'text'),
    entry(BadgeCheck, '直播运营间', materials.play_entity_name, picturesAt(0)),
    entry(UserRoundCheck, '直播营销人员', materials.speaker, picturesAt(...rules.speakerPictures)),
    entry(Building2, '直播营销人员服务机构', materials.work_unit, institution ? [institution] : 'nothing'),
    entry(FileCheck, '产品广审批文', materials.product_approval_number || rules.unnamed, picturesAt(3, 4)),
    entry(Tv, '电视台播出证明', materials.tv_name || rules.unnamed, picturesAt(2)),
  ]
}
