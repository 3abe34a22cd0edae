/*
 * Seeds a longer conversation between the service account and the customer, written as lines per
 * day. Most lines are plain text; the others are payloads for notices, pictures, files, calls and
 * a shared lesson. Each day is then posted as one morning's exchange, with sender and receiver
 * chosen by the line's first element.
 */
import type { ImPayload } from '@/api/types/im'
import { END_TEXTS, INVITE_TEXTS } from '@/utils/callSignal'
import { IMAGE_MARK, MessageType } from '@/utils/imMessage'
import { shareCardText } from '@/utils/shareCard'
import { postToPerson, seedMessages } from '../../im'
import { picture } from '../../media/pictures'
import { lessons } from '../courses/courses'
import { SceneId } from '../sharing/sceneCodes'
import { beijingDate } from '../time'
import { accounts, userOf } from '../account/users'

type Line = [from: 'staff' | 'customer', content: string | ImPayload]

/** Its scene is a seeded one: this history is made at its first use, when a new scene would pass for the app's newest. */
function lessonCard() {
  const live_id = 12
  const { name, cover, period_id, live_type, live_status } = lessons().get(live_id)
  const sharer_id = accounts.service.id
  // Renames the lesson's fields to the card's: `period_id` becomes `pid`, `name` becomes `title`
  // and `cover` becomes `image`.
  const lesson = { live_id, pid: period_id, title: name, image: cover, live_type, live_status }
  const share = { sharer_id, qrCodeId: SceneId.lesson, timestamp: Date.now() }
  return shareCardText({ businessID: 'share_class', shareType: 'class', ...lesson, ...share })
}

/** A morning's check on the blood pressure. */
const checkIn = (reading: string, advice: string): Line[] => [
  ['staff', '李阿姨早上好，今天的血压量了吗？'],
  ['customer', `量了，${reading}`],
  ['staff', advice],
  ['customer', '好的，谢谢小周'],
]

/** 45 messages, by how many days ago they were written. */
const days = (): Record<number, Line[]> => ({
  9: [
    ['staff', { type: MessageType.notice, content: '你已加入「慢病调养课堂」第 8 期' }],
    ['staff', '李阿姨您好，我是您的健康顾问小周，用药和上课的问题都可以问我。'],
    ['customer', '你好小周，我血压高有五六年了'],
    ['staff', '现在吃的是什么药？方便拍一下药盒吗？'],
    ['customer', { type: MessageType.image, content: IMAGE_MARK, url: picture('product', '苯磺酸氨氯地平片') }],
    ['staff', '看到了。每天固定时间吃，不要自己停药。'],
    ['staff', { type: MessageType.file, file_name: '家庭血压记录表.pdf' }],
  ],
  8: checkIn('148/92', '有一点高。量之前先静坐五分钟，明天我们再看看。'),
  7: checkIn('145/90', '做菜少放些盐，一天不超过一啤酒瓶盖。'),
  6: checkIn('142/88', '在往下走了，药照常吃。'),
  5: checkIn('144/89', '降温时血压容易波动，出门戴好帽子。'),
  4: [
    ...checkIn('139/86', '不错，晚饭后可以散步半小时。'),
    ['staff', { type: MessageType.broadcast, content: '各位学员：本周六上午门店免费测血压、血糖，请空腹前来。' }],
    ['customer', '周六我带老伴一起去'],
  ],
  3: checkIn('136/85', '保持得很好，记得写在记录表上。'),
  2: [
    ['customer', '小周，血压计的袖带总绑不好'],
    ['staff', '我打给您，一步一步说。'],
    ['staff', { type: MessageType.callSignal, content: INVITE_TEXTS.voice }],
    ['customer', { type: MessageType.callSignal, content: END_TEXTS.end }],
    ['customer', '这下明白了'],
  ],
  1: [
    ...checkIn('132/82', '这一周越来越稳了，继续保持。'),
    ['customer', '老伴血糖有点高，吃饭要注意什么？'],
    ['staff', lessonCard()],
    ['staff', '这节课正好讲这个，您和叔叔一起听听。'],
  ],
})

seedMessages(() => {
  const [staff, customer] = [userOf('service'), userOf('customer')]
  // Integer-like keys are listed in ascending order whatever order they are written in, so 1 comes
  // first; reversing makes day 9 the first to be posted and keeps the history in time order.
  for (const [daysAgo, lines] of Object.entries(days()).reverse()) {
    // Keys arrive as strings and count backwards, hence the conversion and the minus sign.
    const morning = Date.parse(`${beijingDate(-Number(daysAgo))}T09:05+08:00`)
    lines.forEach(([sender, content], index) => {
      const [from, to] = sender === 'staff' ? [staff, customer] : [customer, staff]
      // Lines are three minutes apart from 09:05, so the seventh one of day 9 is written at 09:23.
      postToPerson(to, content, { from, read: true, time: morning + index * 3 * 60_000 })
    })
  }
})
