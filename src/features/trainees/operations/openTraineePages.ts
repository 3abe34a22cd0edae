/*
 * Opens the details, class history and chat of a trainee, passing on the parts of the record that
 * each destination needs.
 */
import type { StudentRecord } from '@/api/types/student'
import { openChat } from '@/features/messaging/conversations/openChat'
import { toPath } from '@/platform/navigation'
import { useRootStore } from '@/store'
import { asText } from '@/utils/loose'
import { TraineePath } from '../paths'

export const openTraineeDetails = ({ id }: StudentRecord) => toPath(TraineePath.details, { id, pagePath: '学员详情' })

export const openClassHistory = ({ id, column_id, nickname }: StudentRecord) =>
  toPath(TraineePath.history, { id, column_id: asText(column_id), name: asText(nickname) })

/**
 * Chat needs both a WeChat user id on the trainee and messaging enabled in the settings.
 */
export const canChatWith = ({ wechat_user_id }: StudentRecord) =>
  Boolean(wechat_user_id && useRootStore().phramcySetting.im_enabled)

export function openTraineeChat({ union_id, nickname, avatar, wechat_user_id }: StudentRecord) {
  const unionId = asText(union_id)
  // A union_id of "u7" gives the channel "im:u7".
  const target = { channelId: `im:${unionId}`, unionId, nickname: asText(nickname), avatar: asText(avatar) }
  return openChat({ ...target, wechat_user_id }, { unionId: unionId || undefined })
}
