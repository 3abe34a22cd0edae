/*
 * Lists a pharmacy's members, searchable and optionally limited to one representative, and lets
 * staff delete or unbind them. Editor events keep it current: a new member refreshes the list, an
 * edited one is fetched again and copied into its row. Deleting and unbinding ask first, then
 * change the server, and only afterwards the rows on screen.
 */
import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { MemberRecord } from '@/api/types/member'
import { apiRequest, tryRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { SalesPath } from '@/features/sales/paths'
import { useShopList } from '@/features/shop/medicines/useShopList'
import { confirm, toastSuccess } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { onRefusal } from '@/utils/failure'
import { asNumber, sameId } from '@/utils/loose'
import { assignExisting } from '@/utils/object'

/**
 * An empty, missing or zero customer_id means unbound, which is why unbind below can write an
 * empty string.
 */
export const isBound = ({ customer_id }: MemberRecord) => Boolean(asNumber(customer_id))

export const isOwnMember = ({ sharer_id }: MemberRecord) => sameId(sharer_id, useUserStore().userInfo?.phone_user_id)

export const editMember = (id?: Id) => toPath(SalesPath.memberEditor, { id })

interface MemberListOptions {
  pharmacy_id?: Id
  /** The representative whose members are listed; empty for everybody's. */
  owner: () => Id | null
  /**
   * Only the starting text; the returned `search` takes over from there.
   */
  presetSearch?: string
}

/** A list of members that keeps up with the member editor. */
export function useMemberList({ pharmacy_id, owner, presetSearch = '' }: MemberListOptions) {
  const search = ref(presetSearch)
  const list = useShopList((params) => apiRequest('getMineVip', { ...params, pharmacy_id }), {
    // Read anew whenever the filter is built, so a changed owner or search needs no new list.
    filter: () => ({ search: search.value, customer_service_user_id: owner() ?? '' }),
    idOf: ({ id }) => id,
  })
  const busy = useBusy()

  useAppEvent('updateList', list.refresh)
  useAppEvent('modifyMember', async (id) => {
    const saved = (await tryRequest('getMemberDetail', { id }))?.data
    // Looked up after the request, because the rows may have changed while it ran. A member who is
    // not listed is ignored.
    const row = list.rows.find((member) => sameId(member.id, id))
    if (row) assignExisting(row, saved)
  })

  async function remove(member: MemberRecord) {
    if (!(await confirm({ content: '确定删除该会员吗？' }))) return
    // The row goes only after the server has deleted the member; a failed request never reaches
    // the success message.
    await withLoading(() => apiRequest('delMember', { id: member.id })).catch(onRefusal(list.renew))
    toastSuccess('操作成功')
    await list.remove(member)
  }

  async function unbind(member: MemberRecord) {
    if (!(await confirm({ content: '确定解除会员绑定吗？' }))) return
    await withLoading(() => apiRequest('unbindMember', { id: member.id }))
    // Changing the row itself makes isBound false at once, without loading the list again.
    Object.assign(member, { customer_code: 0, customer_id: '' })
    toastSuccess('操作成功')
  }

  return {
    list,
    search,
    // Both actions share one busy guard, which also spans the confirmation.
    remove: (member: MemberRecord) => busy.run(() => remove(member)),
    unbind: (member: MemberRecord) => busy.run(() => unbind(member)),
  }
}
