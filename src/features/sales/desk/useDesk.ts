/*
 * Runs the representative's desk for the current pharmacy: figures, running tasks, tools and order
 * counters. Nothing loads by itself at first; enter settles on an approved pharmacy and then
 * starts both requests. Its result in entry.data is the gate for the rest: a pharmacy switch
 * reloads the figures only once it is set, and a pull down before that repeats the entry instead.
 */
import { ClipboardCheck, Footprints, Link, MessageSquareText, Package, Truck, Users } from 'lucide-static'
import { computed } from 'vue'
import {
  currentPharmacy,
  fetchApprovedPharmacies,
  onPharmacySwitch,
  pickApprovedPharmacy,
  refreshUserInfoForPharmacy,
} from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { usePullDown } from '@/composables/usePullDown'
import { useResource, useResourceOnce } from '@/composables/useResource'
import { SalesPath } from '@/features/sales/paths'
import { isManager } from '@/features/sales/team/isManager'
import { alert } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import type { Query } from '@/utils/url'
import { RUNNING } from './tasks'

/**
 * `type` goes to the sales log as its filter, `field` names the count in the overview; the two
 * must stay paired.
 */
const COUNTERS = [
  { name: '待确认', icon: ClipboardCheck, type: 'wait_confirm', field: 'wait_confirm_order_count' },
  { name: '待发货', icon: Package, type: 'wait_deliver', field: 'wait_deliver_order_count' },
  { name: '待收货', icon: Truck, type: 'send', field: 'wait_reviler_order_count' },
  { name: '待评价', icon: MessageSquareText, type: 'wait_comment', field: 'wait_evaluation_order_count' },
] as const

/** A tile of the desk or the overview, with the page that it opens. */
export const tile = (name: string, icon: string, path: string, query?: Query) => ({
  name,
  icon,
  open: () => toPath(path, query),
})

/** A representative's figures and running tasks in the current pharmacy. */
export function useDesk() {
  // A function, so that each request and link reads the pharmacy of that moment, also after a
  // switch.
  const inPharmacy = () => ({ pharmacy_id: currentPharmacy().id })
  const overview = useResource(async () => (await apiRequest('getAllOverview', inPharmacy())).data, {
    immediate: false,
    onReturn: 'load',
  })
  const tasks = useResource(
    () => apiRequest('getMarketingTask', { status: RUNNING, page: 1, page_size: 10, ...inPharmacy() }),
    { immediate: false, onReturn: 'load' },
  )
  const loadFigures = () => Promise.all([tasks.load(), overview.load()])

  async function enter() {
    const pharmacy = pickApprovedPharmacy(await fetchApprovedPharmacies())
    // Without an approved pharmacy nothing is returned, so entry.data stays unset and no figures
    // are requested.
    if (!pharmacy) {
      await leave.now(() => alert({ title: '提示', content: '您还没有所属药店', confirmText: '返回' }))
      return void (await leave.now())
    }
    // Neither call is awaited: the desk opens at once and the figures follow.
    void refreshUserInfoForPharmacy(pharmacy)
    void loadFigures()
    return true
  }

  // enter uses this before its declaration, which works because enter only runs through entry,
  // created on the next line.
  const leave = useLeave()
  const entry = useResourceOnce(enter, { immediate: false })
  onPharmacySwitch(() => entry.data && [tasks, overview].forEach((part) => void part.reload()))

  usePullDown(async () => {
    if (!entry.data) return entry.load()
    // One after the other, unlike loadFigures: when the tasks fail, the overview is not requested.
    await tasks.load()
    if (!tasks.failed) await overview.load()
  })

  const tools = computed(() => {
    const { id: pharmacy_id, type } = currentPharmacy()
    const manager_name = overview.data?.manager_name ?? ''
    return [
      tile('我的团队', Users, SalesPath.team, { is_manager: isManager(), pharmacy_id }),
      tile('访客记录', Footprints, SalesPath.visitors, { pharmacy_id }),
      ...(type === 'live' ? [tile('产品链接', Link, SalesPath.linkPharmacies, { pharmacy_id, manager_name })] : []),
    ]
  })

  const counters = computed(() =>
    COUNTERS.map(({ name, icon, type, field }) => ({
      ...tile(name, icon, SalesPath.salesLog, { type, isManager: isManager(), ...inPharmacy() }),
      badge: overview.data?.[field],
    })),
  )

  const openTasks = () => toPath(SalesPath.tasks, { isManager: isManager(), ...inPharmacy() })

  return { entry, overview, tasks, tools, counters, openTasks }
}
