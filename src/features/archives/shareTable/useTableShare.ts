import { reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import { settings } from '@/common/settings'
import { setMpShare } from '@/features/sharing/share/mpShare'
import { withQuery, type Query } from '@/utils/url'

export const QUESTIONNAIRE_PATH = '/pages/salesManage/userQuestionnaire'

/** Sends a health information table to its customer; `TableShareSheet` shows it. */
export function useTableShare() {
  /** Without a leading "/", as scene codes hold it. */
  const link = ref('')
  const visible = ref(false)

  /** The link lists the query's keys in the order given and omits undefined ones. */
  function open(query: Query & { table_id: Id }) {
    const path = withQuery(QUESTIONNAIRE_PATH, query)
    const imageUrl = `${settings.restBase}/cms/assets/${settings.shareTablePicture}`
    setMpShare({ title: '健康信息采集表', desc: '', path, imageUrl })
    link.value = path.slice(1)
    visible.value = true
  }

  return reactive({ link, visible, open, close: () => void (visible.value = false) })
}

export type TableShare = ReturnType<typeof useTableShare>
