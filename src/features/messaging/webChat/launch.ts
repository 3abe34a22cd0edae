/*
 * Builds the address that opens the hosted chat for one kind and one visit. launches lays out what
 * differs between the kinds, and launchAddress picks one entry, adds the common customField and
 * passes everything to withQuery. Keys reach the address in the order written here, which the
 * tests pin, and those set to undefined are left out.
 */
import type { Id } from '@/api/types/common'
import type { FamilyMember } from '@/api/types/family'
import { settings } from '@/common/settings'
import { withQuery } from '@/utils/url'
import { archiveFormCard, consultationCard, paidConsultationCard, personCard } from './cards'
import type { WebChatKind, WebChatQuery } from './openWebChat'

export interface Visit {
  query: WebChatQuery<string>
  phone: string
  wechatUserId: Id
  /** For the kinds that show a family member's card. */
  person?: FamilyMember
}

interface Launch {
  urlTitle: string
  /** The prescription id when left out. */
  accessId?: string
  /** What this kind adds to `customField`, for the agent's pages to read. */
  fields?: object
  otherParams: object
}

const { site, accessIds, serviceGroup, doctorGroup } = settings.webChat

/** The kinds whose address carries `customField` before the title, and not at its end. */
const FIELD_FIRST: WebChatKind[] = ['private', 'service', 'designated_doctor']

/**
 * For these kinds the caller must put a person into the visit; otherwise the launch has no
 * productInfo.
 */
export const needsPerson = (kind: WebChatKind) => kind === 'doctor' || kind === 'designated_doctor'

/**
 * The entries of all kinds are built on each call, so building one must not fail when the visit
 * lacks what only that kind needs. The uuid is the user's WeChat user id.
 */
function launches({ query, phone, wechatUserId: uuid, person }: Visit): Record<WebChatKind, Launch> {
  const { seat_no, skill_group_id, recipe_id, record_id, recordPhone, table_id } = query
  // 13800001234 gives "1234" and "1234用户"; an empty phone gives "游客" and "游客用户".
  const shortName = phone.slice(-4) || '游客'
  const nickName = `${shortName}用户`
  const agent = seat_no || undefined
  // A missing group can arrive as the text "null", which is truthy and so needs its own test
  // before the doctor group steps in.
  const peerId = skill_group_id && skill_group_id !== 'null' ? skill_group_id : doctorGroup
  const patientCard = person && personCard(person)
  return {
    private: {
      urlTitle: '医生私聊',
      accessId: accessIds.private,
      otherParams: { agent, peerId: doctorGroup, nickName: shortName },
    },
    service: {
      urlTitle: '客服咨询',
      accessId: accessIds.service,
      otherParams: { peerId: serviceGroup, nickName: shortName },
    },
    doctor: {
      urlTitle: '请求处方',
      fields: { recipe_id, uuid },
      otherParams: { peerId, productInfo: patientCard, nickName },
    },
    designated_doctor: {
      urlTitle: '指定开方',
      fields: { recipe_id, uuid },
      otherParams: { agent, nickName, productInfo: patientCard },
    },
    createRecord: {
      urlTitle: '建档信息表',
      fields: { id: recipe_id, phone: recordPhone },
      otherParams: { peerId, agent, productInfo: archiveFormCard(recordPhone), nickName },
    },
    consultation: {
      urlTitle: '健康档案咨询',
      fields: { uuid, id: record_id, table_id },
      otherParams: { ...(agent ? { agent } : { peerId }), productInfo: consultationCard(), nickName },
    },
    paidConsultation: {
      urlTitle: '付费咨询',
      fields: { uuid, id: record_id },
      otherParams: { peerId, agent, productInfo: paidConsultationCard(), nickName },
    },
  }
}

/** The vendor and its agents can read all of this address, so the sign-in token is no part of it. */
export function launchAddress(kind: WebChatKind, visit: Visit) {
  const { phone, wechatUserId, query } = visit
  // The default applies to the kinds that set no accessId, which is all but "private" and
  // "service".
  const { urlTitle, accessId = accessIds.prescription, fields, otherParams } = launches(visit)[kind]
  // The kind's own fields are spread last, so they follow the common ones and would win over a
  // common key of the same name.
  const customField = {
    手机号: phone || undefined,
    wechat_user_id: wechatUserId,
    origin_doctor: query.seat_no || undefined,
    ...fields,
  }
  const chat = { urlTitle, language: 'ZHCN', otherParams }
  return withQuery(`${site}/wapchat.html`, {
    accessId,
    fromUrl: '',
    clientId: phone || wechatUserId,
    ...(FIELD_FIRST.includes(kind) ? { customField, ...chat } : { ...chat, customField }),
    wechatOrAppImplant: kind === 'service' || undefined,
  })
}
