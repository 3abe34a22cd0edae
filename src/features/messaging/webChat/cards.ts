/*
 * Builds the cards that a web chat's launch parameters carry as product info. One shared builder
 * fills the fixed fields, and each exported card adds its picture key, texts, agent's button and
 * customer's status. Of the two tags, the one for "seats" holds a link and the one for "visitor"
 * only a label with an empty url.
 */
import type { FamilyMember } from '@/api/types/family'
import { settings } from '@/common/settings'
import { ageOf } from '@/utils/age'
import { maskPhone } from '@/utils/phone'

interface CardTexts {
  title: string
  sub_title: string
  /** The button with which the agent opens a page of our web build, in the console's frame of that name. */
  action: { label: string; route: string; frame: string }
  /** The status that the customer sees. */
  status: { label: string; frame?: string }
}

export const cardPicture = (assetId: string) => `${settings.restBase}/cms/assets/${assetId}`

/**
 * The picture must be a key of the settings' card pictures, so a new card needs an entry there
 * before it compiles.
 */
function card(picture: keyof typeof settings.webChat.cardPictures, { title, sub_title, action, status }: CardTexts) {
  return {
    visible: true,
    actionText: '发送',
    actionTextColor: '#fff',
    title,
    sub_title,
    img: cardPicture(settings.webChat.cardPictures[picture]),
    target: '',
    time: 'agent',
    tags: [
      {
        label: action.label,
        url: `${settings.restBase}/web#/${action.route}`,
        focusIframe: action.frame,
        showRange: 'seats',
      },
      { label: status.label, url: '', focusIframe: status.frame ?? '', showRange: 'visitor' },
    ],
    showCardInfoMsg: 1,
  }
}

/**
 * The rest of the member, without sex and phone, goes to ageOf. The age is compared with undefined
 * because 0 is a valid age and must show as "0岁"; the filter then drops whatever part is empty or
 * false.
 */
function personLine({ sex, phone, ...birth }: FamilyMember) {
  const age = ageOf(birth, ['id_card', 'birth_date'])
  return [sex, age !== undefined && `${age}岁`, maskPhone(phone)].filter(Boolean).join(' ')
}

/**
 * A member with no sex, age or phone gives an empty line, shown as "-".
 */
export const personCard = (person: FamilyMember) =>
  card('member', {
    title: person.name,
    sub_title: personLine(person) || '-',
    action: { label: '开处方', route: 'pages/prescription/writer', frame: '开处方' },
    status: { label: '请求中', frame: '开处方' },
  })

export const archiveFormCard = (recordPhone?: string) =>
  card('archiveForm', {
    title: '修改建档信息表',
    sub_title: `客服: ${recordPhone || '-'}`,
    action: { label: '审核', route: 'pages/mine/subPackages/doctorRecordReview/index', frame: '建档信息表' },
    status: { label: '请求中', frame: '建档信息收集表' },
  })

/**
 * The status names no frame here, so its tag gets an empty focusIframe.
 */
export const consultationCard = () =>
  card('consultation', {
    title: '健康档案咨询',
    sub_title: '问诊中',
    action: { label: '查看', route: 'pages/mine/subPackages/healthConsultation/index', frame: '查看档案' },
    status: { label: '咨询中' },
  })

export const paidConsultationCard = () =>
  card('paidConsultation', {
    title: '付费咨询',
    sub_title: '问诊中',
    action: { label: '查看', route: 'pages/mine/subPackages/consultDoctor/index', frame: '付费咨询' },
    status: { label: '咨询中' },
  })
