/*
 * Provides the licences and company details shown with a course, as one constant object whose
 * paper images are drawn from text.
 */
import type { CourseMaterials } from '@/api/types/enrolment'
import { picture } from '../../media/pictures'

const COMPANY = '杭州栖禾健康传媒有限公司'

/**
 * Each entry is the text given to `picture`, and the order here is the order of `qualifications`.
 */
const PAPERS = [
  `网络文化经营许可证 ${COMPANY}`,
  '医师执业证书 孙慧',
  '电视播出证明 栖禾健康频道',
  `广告审查准予许可决定书 ${COMPANY}`,
  `广告审查样件 ${COMPANY}`,
  '医师资格证书 孙慧',
]

/** The reviewed papers, which are the same for every column. */
export const MATERIALS: CourseMaterials = {
  tv_entity_name: '杭州栖禾健康科技有限公司',
  play_entity_name: COMPANY,
  speaker: '孙慧',
  work_unit: '栖禾互联网医院',
  product_approval_number: '浙药广审（视）第 000000-00001 号',
  tv_name: '栖禾健康频道',
  qualifications: PAPERS.map((paper) => picture('licence', paper)),
  manager_entity_image: { image_url: picture('licence', '医疗机构执业许可证 栖禾互联网医院') },
}
