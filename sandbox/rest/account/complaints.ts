import { asText, sameId } from '@/utils/loose'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import { complaintOptions, complaints } from '../../seed/account/complaints'
import { now } from '../../seed/time'

const TYPE_NAMES = { live: '直播举报', order: '交易投诉', violation: '违规举报' }

on('getComplainOptions', () => complaintOptions)

on('createComplaint', ({ params, user }) => {
  complaints().insert({
    user_id: user.id,
    status: '待处理',
    type: TYPE_NAMES[params.type],
    reason: params.reason,
    desc: params.description,
    live_id: asText(params.live_id),
    date_created: now(),
    date_updated: now(),
  })
})

on('getMyComplainList', ({ params, user }) => {
  const found = complaints().rows.filter((row) => row.user_id === user.id && sameId(user.wechat_user_id, params.search))
  return paged(found.reverse(), params)
})
