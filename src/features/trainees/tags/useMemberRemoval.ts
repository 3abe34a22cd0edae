import { computed, reactive, ref, shallowRef } from 'vue'
import type { LabelMember } from '@/api/types/label'
import { useBusy } from '@/composables/useBusy'
import { useTicks } from '@/composables/useTicks'
import { chooseAction } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { asList } from '@/utils/loose'
import { removeMembers } from './tagRequests'
import type { useTag } from './useTags'

/** Ticks members of a tag and takes them out of it. */
export function useMemberRemoval(tag: ReturnType<typeof useTag>) {
  const members = computed(() => asList(tag.data?.students))
  const selecting = ref(false)
  const ticks = useTicks(() => members.value)
  const selection = computed(ticks.chosen)
  const removing = useBusy()

  /** The sheet keeps an unticked member in its list, to be ticked again, until it closes. */
  const reviewed = shallowRef<LabelMember[]>()
  const allReviewed = computed({
    get: () => asList(reviewed.value).every(ticks.has),
    set: (ticked) => reviewed.value?.forEach((member) => ticks.set(member, ticked)),
  })

  async function removeSelection() {
    // Read before the question, since the tag loads again beneath it after a look into another app.
    const [id, leaving] = [tag.data?.id, selection.value]
    if (!id || !leaving.length || !(await chooseAction(['从标签中移出联系人']))) return
    if (!(await withLoading(() => removeMembers(id, leaving)))) return
    ticks.clear()
    selecting.value = false
    await tag.load()
  }

  /** The first tap only starts the ticking. */
  const remove = () => (selecting.value ? removing.run(removeSelection) : (selecting.value = true))

  return reactive({ members, selecting, ticks, selection, reviewed, allReviewed, remove })
}
