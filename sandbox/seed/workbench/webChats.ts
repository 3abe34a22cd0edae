/*
 * Seeds the customer-service chats as if each had already been launched: two from the customer
 * asking for a prescription, three from the service account asking for a review. `recipeChat` and
 * `reviewChat` choose the visitor, fields and card, and `chat` assembles the row. The launch code
 * matches on phone, the card's route and the subject's id, so launching about the same thing again
 * reuses a seeded chat.
 */
import type { ChatCardTag } from '@/api/types/workbench'
import type { LooseRecord } from '@/utils/loose'
import { maskPhone } from '@/utils/phone'
import { defineTable } from '../../core/state'
import { accounts, userOf, type Account } from '../account/users'
import { ArchiveId } from '../archives/archives'
import { RecipeId } from '../health/recipes'
import { ShareReviewId } from './shareReviews'

export interface Card {
  title: string
  lines: string[]
  img: string
  tags: ChatCardTag[]
}

/** A chat of the hosted customer-service chat. */
export interface WebChat {
  id: number
  title: string
  /** The visitor's phone. */
  clientId: string
  /** The seat that the visitor asked for; any seat may take a chat without one. */
  agent?: string
  customField: LooseRecord
  /** The card of the launch. */
  card?: Card
  /** What has come since: the agent's cards and the server's echoes. */
  messages: ({ card: Card } | { echo: string })[]
  /** Orders the chats by when an agent last opened them. */
  attendedAt?: number
}

export const ChatId = { recipe: 1, packageRecipe: 2, archive: 3, customisedArchive: 4, form: 5 } as const

/**
 * Compared as a whole with the route read from a card's tag, to choose the prefix of the session
 * id: review 1 gets `review_1`. Keep it free of a leading slash and a query.
 */
export const FORM_REVIEW_PAGE = 'pages/mine/subPackages/healthFormReview/index'
export const ARCHIVE_REVIEW_PAGE = 'pages/mine/subPackages/doctorRecordReview/index'

function card(title: string, line: string, picture: string, label: string, route: string): Card {
  // The tag with the route must stay first, because the chat's route is read from `tags[0]` alone.
  const tags: ChatCardTag[] = [
    { label, url: `/web#/${route}`, focusIframe: label, showRange: 'seats' },
    { label: '请求中', url: '', focusIframe: '', showRange: 'visitor' },
  ]
  return { title, lines: [line], img: `/cms/assets/placeholder-${picture}-picture`, tags }
}

function chat(id: number, visitor: Account, title: string, fields: object, launchCard: Card): WebChat {
  const { phone = '', wechat_user_id } = userOf(visitor)
  // `fields` comes last, so a caller's value replaces a common one of the same name.
  const customField = { 手机号: phone, wechat_user_id, ...fields }
  return { id, title, clientId: phone, customField, card: launchCard, messages: [] }
}

function recipeChat(id: number, title: string, recipeId: number) {
  const { name, phone } = accounts.customer
  // `recipe_id` is what tells the customer's chats apart. `uuid` serves as the session id and is
  // the same in both, so an echo goes to the one opened last.
  const fields = { recipe_id: String(recipeId), uuid: userOf('customer').wechat_user_id }
  return chat(
    id,
    'customer',
    title,
    fields,
    card(name, `女 ${maskPhone(phone)}`, 'member', '开处方', 'pages/prescription/writer'),
  )
}

function reviewChat(id: number, title: string, cardTitle: string, itemId: number, route: string) {
  const { phone } = accounts.service
  // The subject's number goes under `id` here, which is read only where there is no `recipe_id`.
  const fields = { id: String(itemId), phone }
  return chat(id, 'service', title, fields, card(cardTitle, `客服: ${phone}`, 'archive-form', '审核', route))
}

export const webChats = defineTable(() => [
  recipeChat(ChatId.recipe, '请求处方', RecipeId.pending),
  recipeChat(ChatId.packageRecipe, '指定开方', RecipeId.package),
  reviewChat(ChatId.archive, '建档信息表', '修改建档信息表', ArchiveId.pending, ARCHIVE_REVIEW_PAGE),
  reviewChat(
    ChatId.customisedArchive,
    '建档信息表',
    '修改建档信息表',
    ArchiveId.pendingCustomised,
    ARCHIVE_REVIEW_PAGE,
  ),
  reviewChat(ChatId.form, '健康信息表', '健康信息表审核', ShareReviewId.pending, FORM_REVIEW_PAGE),
])
