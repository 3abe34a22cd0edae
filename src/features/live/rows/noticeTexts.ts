/** By sub-type: the words that follow the user's name, and the whole text for a notice without a name. */
const MODERATION = new Map([
  ['add_black_user', ['移入黑名单', '已将用户移入黑名单'] as const],
  ['remove_black_user', ['移出黑名单', '已取消拉黑用户'] as const],
  ['add_mute_user', ['移入禁言名单', '已禁言用户'] as const],
  ['remove_mute_user', ['移出禁言名单', '已取消禁言'] as const],
  ['remove_live_manager', ['移出管理员名单', '已移除直播间管理员'] as const],
])

/** The chat line of a notice, by its sub-type in lower case and the name of whom it concerns. */
export function liveModNoticeText(subType: string, name: string) {
  const moderation = MODERATION.get(subType)
  if (moderation) {
    const [action, nameless] = moderation
    return name ? `已将用户（${name}）${action}` : nameless
  }

  switch (subType) {
    case 'warn_streamer':
      return name ? `已对该主播（${name}）发出警告` : '已对该主播发出警告'
    case 'close_live':
      return '直播已结束'
    case 'open_live':
      return '主播已开始直播'
    case '':
      return '系统：直播间管理通知'
    default:
      return `系统：直播间通知（${subType}）`
  }
}
