import { computed, reactive, ref, shallowRef } from 'vue'
import type { LabelMember } from '@/api/types/label'
import { useBusy } from '@/composables/useBusy'
import { useTicks } from '@/composables/useTicks'
import { chooseAction } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { asList } from '@/utils/loose'
import { removeMembers } from './tagRequests'
import type { useTag } from './useTags'

const idOf = ({ id }: LabelMember) => id

/** Ticks members of a tag and takes them out of it. */
export function useMemberRemoval(tag: ReturnType<typeof useTag>) {
  const members = computed(() => asList(tag.data?.students))
  const selecting = ref(false)
  const ticks = useTicks(() => members.value, idOf)
  const selection = computed(ticks.chosen)
  const removing = useBusy()

  // The sheet keeps an unticked member in its list, to be ticked again, until it closes.
  const reviewing = ref(false)
  const reviewed = shallowRef<LabelMember[]>([])
  const reviewTicks = useTicks(() => reviewed.value, idOf)

  function review() {
    reviewed.value = selection.value
    reviewTicks.all = reviewing.value = true
  }

  function endReview() {
    for (const member of reviewed.value) ticks.set(member, reviewTicks.has(member))
    reviewing.value = false
  }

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

  return reactive({ members, selecting, ticks, selection, reviewing, reviewed, reviewTicks, review, endReview, remove })
}
