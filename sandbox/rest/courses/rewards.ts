/*
 * Awards, lists and pays out red packets for lessons. A control inserts pending rewards, the list
 * shows the user's own rewards of one status, and a withdrawal sets the status to 'withdrawn'
 * through a transfer.
 */
import { notFound, paged, refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { accounts, anAccount, type Account } from '../../seed/account/users'
import { aLesson, columnOfPeriod, lessons } from '../../seed/courses/courses'
import { RoomLessonId } from '../../seed/courses/recordings'
import { rewards, type Reward } from '../../seed/courses/watching'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { daysAgo } from '../../seed/time'
import { prepareTransfer } from '../../seed/orders/payments'

interface Award {
  account: Account
  lesson_id?: number
  count?: number
}

/**
 * A count of 3 gives amounts of 150, 175 and 200, dated today, yesterday and the day before. If
 * the call leaves the count out, one packet is awarded.
 */
export const awardCourseRedPacket = control(
  'courses/award-course-red-packet',
  'Award red packets for a lesson; the "我的" tab then lists "红包记录"',
  { account: anAccount('Account'), lesson_id: aLesson(RoomLessonId.video), count: ask('How many', 12) },
  ({ account, lesson_id = RoomLessonId.video, count = 1 }: Award) =>
    Array.from({ length: count }, (_, at) =>
      rewards().insert({
        user_id: accounts[account].id,
        lesson_id: Number(lessons().get(lesson_id).id),
        amount: 150 + 25 * at,
        status: 'pending',
        submit_time: daysAgo(at),
      }),
    ),
)

/**
 * The pharmacy is reached from the lesson through its period and column.
 */
function rewardRecord({ user_id: _, lesson_id, ...reward }: Reward) {
  const lesson = lessons().get(lesson_id)
  const { pharmacy_id } = columnOfPeriod(lesson.period_id)
  return { ...reward, live_title: lesson.name, pharmacy_name: pharmacies().get(pharmacy_id).name }
}

on('getRedPacket', ({ params, user }) => {
  // Newest first. The filter makes a new array, so sorting does not disturb the stored rows.
  const own = rewards()
    .rows.filter((row) => row.user_id === user.id && row.status === params.status)
    .sort((a, b) => b.submit_time.localeCompare(a.submit_time))
  return paged(own.map(rewardRecord), params)
})

on('withdrawRedPacket', ({ params, user }) => {
  const reward = rewards().get(params.id)
  // Someone else's red packet is answered as not found.
  if (reward.user_id !== user.id) notFound()
  if (reward.status === 'withdrawn') refuse('红包已提现')
  // The status changes only when the callback runs; until then the red packet stays in its former
  // list.
  return prepareTransfer('答题红包', reward.amount, () => (reward.status = 'withdrawn'))
})
