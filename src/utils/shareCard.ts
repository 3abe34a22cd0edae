import type { ShareCard, ShownCard } from '@/api/types/chat'
import { SHARE_CARD_MARK } from './imMessage'
import { asText, firstText, isRecord, parseJson } from './loose'

const PREFIX = `${SHARE_CARD_MARK}\n`

/** The text as which a card travels. */
export const shareCardText = (card: ShareCard) => PREFIX + JSON.stringify(card)

/** What a chat shows of a card; undefined for any other text, a broken card included. */
export function readShareCard(text: string): ShownCard | undefined {
  const card = text.startsWith(PREFIX) ? parseJson(text.slice(PREFIX.length)) : undefined
  if (!isRecord(card)) return undefined
  return {
    label: card.businessID === 'share_enroll' ? '招生分享' : '课程分享',
    title: asText(card.title),
    image: firstText(card.image),
    qrCodeId: firstText(card.qrCodeId),
  }
}
