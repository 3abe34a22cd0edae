/*
 * Feeds the last wizard step from one shared target: what it shows, what it checks and what it
 * files are computed from that target, so a change written to its package reaches them all. In a
 * customised run the cart rows supply goods, total and skill group, while the package still
 * carries the terms and the questions. The filing logic receives getters and a ref, so it can read
 * the state of the moment instead of a copy from setup.
 */
import { computed, toRef } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { useQuestionnaire } from '@/features/health/questions/useQuestionnaire'
import { toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { cartLines, cartQuotes, cartTotal, groupCartItems, hasRx, packageLines } from '../goods/goods'
import { openPersonChooser } from '../persons/persons'
import { packageQuotes } from '../shareTable/shareTable'
import { minimumPrice, PRICE_OF_OTHERS, takesDeposit, type SavedTerms } from '../terms/priceTerms'
import { RunType, useRunTarget, type Run } from '../wizard/run'
import { fetchQuoteSkillGroup } from './lookups'
import { questionsKey } from './questions'
import { useFiling } from './useFiling'

/** The last step of an order or an archive that has a package, ready or customised. */
export function usePackageFiling({ type, customize = false }: Run) {
  const { target, write } = useRunTarget(type)
  const combo = computed(() => target.value.combo)
  const rows = computed(() => groupCartItems(target.value.items))
  // Changed terms store this figure as the original price, so a ready package listed at 100 and
  // agreed at 80 still lists 100. Without an original price, or with 0, the package's price stands
  // in.
  const listPrice = computed(() =>
    customize ? cartTotal(rows.value) : combo.value.original_price || combo.value.price,
  )
  // A customised package costs what is in it, not what the package did from which staff began, until they agree on a price.
  if (customize && combo.value.agreed_at === undefined) write({ combo: { ...combo.value, price: listPrice.value } })

  /**
   * Staff may have gone back to the cart since they agreed on the price. And the deposit is that of the package from which
   * they began, which may cost far more.
   */
  function priceProblem() {
    // Despite its name, agreed_at holds a price: the list price at which the terms were agreed.
    const { price = 0, agreed_at, pay_method, deposit = 0 } = combo.value
    // With 80 agreed on a cart of 100, the pair is 80 and 100 and passes. Once the cart grows to
    // 120 neither matches, and staff must agree anew.
    const isAgreed = [price, agreed_at].includes(listPrice.value)
    // A deposit equal to the price fails too.
    const isPayable = !takesDeposit(pay_method) || deposit < price
    return customize && !(isAgreed && isPayable) ? PRICE_OF_OTHERS : ''
  }

  const skillGroup = useResource(async () => {
    const { id } = combo.value
    if (type !== RunType.archive) return undefined
    // The first row of the cart decides the skill group for the whole cart.
    if (customize) return fetchQuoteSkillGroup(rows.value[0]?.id)
    return id && (await apiRequest('comboDetail', { id })).data?.skill_group?.external_id
  })

  const questionnaire = useQuestionnaire(
    () => (target.value.drugUser.is_manual ? undefined : combo.value.id),
    () => target.value.drugUser.sex,
    () => target.value.drugUser.id,
    () => target.value.questions[questionsKey(target.value)],
  )
  const generating = useBusy()
  const filing = useFiling({
    type,
    questions: toRef(questionnaire, 'questions'),
    // The price problem is reported before one in the questions.
    problem: () => priceProblem() || questionnaire.problem,
    goods: () => ({ customised: customize, quotes: customize ? cartQuotes(rows.value) : packageQuotes(combo.value) }),
    skillGroup: () => skillGroup.data,
  })

  const summary = computed(() => ({
    pharmacyName: combo.value.pharmacy_name,
    title: customize ? '自定义套餐' : combo.value.title,
    lines: customize ? cartLines(rows.value) : packageLines(combo.value),
    salePrice: listPrice.value,
    hasRx: hasRx(combo.value),
    terms: combo.value,
    minimum: minimumPrice(listPrice.value, combo.value.min_discount),
    pharmacyId: target.value.pharmacy.id,
  }))

  const regenerate = () =>
    generating.run(async () => {
      const { id } = combo.value
      if (!id) return
      await withLoading(() => apiRequest('resethealthCollect', { id }), '重置中...')
      toastSuccess('已重新生成')
      // Load only after the reset, or the old questions would be fetched again.
      await questionnaire.load()
    })

  // The saved terms are spread last, so they win over the old ones in the package.
  const changeTerms = (terms: SavedTerms) =>
    write({ combo: { ...combo.value, original_price: listPrice.value, agreed_at: listPrice.value, ...terms } })

  const changePerson = () =>
    openPersonChooser(
      { userId: target.value.user.user_id, hasRX: hasRx(combo.value) },
      () => target.value.drugUser.id,
      filing.takePerson,
    )

  return { ...filing, target, summary, questionnaire, regenerate, changeTerms, changePerson }
}
