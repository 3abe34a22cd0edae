/*
 * Loads the ranking into one reactive object that carries both its state and the methods to page
 * through it. The page counter stays outside that object and moves on after each request, and a
 * reload starts again from page 1.
 */
import { shallowReactive } from 'vue'
import { ignore } from '@/utils/async'
import { asNumber, firstText, type LooseRecord } from '@/utils/loose'
import { strictFenToYuanText } from '@/utils/money'
import { liveAppRequest } from '../../bridge'
import { pickApiRows } from '../../page/answers'

const LUCK_RANK_PAGE_SIZE = 20

export interface LuckRankEntry {
  rank: number
  nickname: string
  avatar: string
  amountText: string
}

function toLuckRankEntry(row: LooseRecord, place: number): LuckRankEntry {
  const rank = asNumber(row.rank || row.ranking || row.no)
  return {
    rank: rank > 0 ? rank : place,
    nickname: firstText(row.nickname, row.nick_name, row.name, '用户'),
    avatar: firstText(row.avatar, row.head_img, row.headimgurl),
    amountText: strictFenToYuanText(row.amount ?? row.redpacket_amount ?? row.prize_amount ?? row.money) || '0.00',
  }
}

export type LuckRank = ReturnType<typeof createLuckRank>

/** The winners of one packet, a page at a time. A page that fails ends the ranking. */
export function createLuckRank(id: string) {
  // Only the top-level fields are reactive, so entries is replaced with a new array instead of
  // being pushed to.
  const ranking = shallowReactive({
    entries: [] as LuckRankEntry[],
    loading: false,
    finished: false,
    failed: false,
    loadMore,
    reload,
  })
  let page = 1

  async function loadMore() {
    if (ranking.loading || ranking.finished) return
    ranking.loading = true
    const payload = { id, page, page_size: LUCK_RANK_PAGE_SIZE, noMessage: true }
    const answer = await liveAppRequest('getLiveRedPacketLuckRank', payload).catch(ignore)

    const rows = pickApiRows(answer, ['list', 'items', 'records', 'data'])
    // Numbers rows that carry no positive rank of their own: page 3 starts at (3 - 1) * 20 + 1 =
    // 41.
    const firstPlace = (page - 1) * LUCK_RANK_PAGE_SIZE + 1
    ranking.entries = [...ranking.entries, ...rows.map((row, index) => toLuckRankEntry(row, firstPlace + index))]
    // A short page is the last. With exactly 40 winners, a third, empty page is needed to find the
    // end.
    ranking.finished = rows.length < LUCK_RANK_PAGE_SIZE
    ranking.loading = false
    ranking.failed = !answer
    page++
  }

  function reload() {
    if (ranking.loading) return
    page = 1
    ranking.entries = []
    // Must be cleared before loadMore, which returns at once on a finished ranking.
    ranking.finished = false
    void loadMore()
  }

  return ranking
}
