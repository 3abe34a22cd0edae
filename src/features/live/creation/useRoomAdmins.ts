/*
 * Keeps a list of people, each with an administrator flag, in exchange with the page that opened
 * this one. The opener can send the administrators it knows, which sets the flags; lookUp adds
 * people by phone; and when the scope ends, the flagged rows go back through the same channel.
 * Without a channel the list works on its own.
 */
import { onScopeDispose, reactive, ref } from 'vue'
import type { FoundUser } from '@/api/types/liveCentre'
import { apiRequest } from '@/common/request'
import { maskedPhone } from '@/features/live/centre/phones'
import { toast } from '@/platform/feedback'
import { openerChannel } from '@/platform/page'
import { withLoading } from '@/platform/withLoading'
import { failureText } from '@/utils/failure'
import { asList, asRecord, firstText, isRecord, sameId } from '@/utils/loose'

export interface LiveAdminRow {
  id: string
  avatar: string
  phoneMask: string
  memberLabel: string
  isAdmin: boolean
}

const DEFAULT_AVATAR = '/static/images/default-avatar.svg'

/**
 * Builds new rows on each call, so a flag that was changed in one list does not turn up in the
 * next. The odd indexes, mock_2 and mock_4, start flagged.
 */
const sampleRows = () =>
  ['王芳', '李强', '张敏', '刘洋'].map((memberLabel, index): LiveAdminRow => ({
    id: `mock_${index + 1}`,
    avatar: DEFAULT_AVATAR,
    phoneMask: `138****000${index + 1}`,
    memberLabel,
    isAdmin: index % 2 === 1,
  }))

function toAdminRow(user: FoundUser): LiveAdminRow {
  // The number itself is preferred and masked here: 13800000001 becomes 138****0001. The masks
  // sent by the server serve only where that gives nothing. The result is also the label of
  // somebody without a name.
  const phoneMask = firstText(maskedPhone(user.phone), user.phone_mask, user.phoneMask, '—')
  return {
    id: firstText(user.id, user.wechat_user_id, user.user_id, `tmp_${Date.now()}`),
    avatar: firstText(user.head_img_url, user.avatar, DEFAULT_AVATAR),
    phoneMask,
    memberLabel: firstText(user.nick_name, user.name, user.member_name, phoneMask),
    isAdmin: false,
  }
}

/** Flags people as a room's administrators. Nothing is saved: the page that opened this one gets the list. */
export function useRoomAdmins(live_id: string) {
  // The samples stand in only where there is no live id; with one, the list starts empty and is
  // filled by lookups.
  const initialRows = () => (live_id ? [] : sampleRows())
  const rows = ref(initialRows())
  const phone = ref('')
  const opener = openerChannel()

  function takeAdmins(given: unknown) {
    const ids = asList(given).map((admin) => asRecord(admin).id)
    const flag = (row: LiveAdminRow) => ({ ...row, isAdmin: ids.some((id) => sameId(id, row.id)) })
    // Starts from the initial rows again, not from those on view. With an empty list the rows keep
    // the flags they start with.
    rows.value = ids.length ? initialRows().map(flag) : initialRows()
  }

  function addRow(found: LiveAdminRow) {
    const known = rows.value.find(({ id }) => id === found.id)
    // A person who is found again keeps their place and their flag, while the other fields take
    // the new values. The flag must be put last, as toAdminRow gives each row false.
    if (known) Object.assign(known, found, { isAdmin: known.isAdmin })
    else rows.value.push(found)
  }

  async function lookUp() {
    if (!phone.value.trim()) return toast('请输入手机号')
    if (!live_id) return toast('缺少直播信息')

    const wanted = { phone: phone.value.trim(), live_id }
    try {
      const { data } = await withLoading(() => apiRequest('getEncryptUser', wanted), '查询中')
      // The answer may be one record or a list of them. Wrapping and flattening treats both alike,
      // and the filter drops a null that stands for nobody.
      const found = [data].flat().filter((user): user is FoundUser => isRecord(user))
      found.map(toAdminRow).forEach(addRow)
      toast(found.length ? '已添加至列表' : '未找到用户')
    } catch (error) {
      toast(failureText(error, '查询失败'))
    }
  }

  opener?.on('initAdmins', takeAdmins)

  onScopeDispose(() => {
    // Takes the flag off each row, since being in the list already says it.
    const admins = rows.value.filter(({ isAdmin }) => isAdmin).map(({ isAdmin: _, ...admin }) => admin)
    opener?.off('initAdmins', takeAdmins)
    // Sent when the scope ends, so the opener gets the flags as they were last set, and an empty
    // list if none is set.
    opener?.emit('adminsChanged', admins)
  })

  return reactive({ rows, phone, lookUp })
}
