/*
 * Seeds short chats between staff, the customer and guests, posted from the oldest to the newest.
 */
import { guest, postToPerson, seedMessages } from '../../im'
import { userOf } from '../account/users'

/**
 * Ages are in minutes before now, so a reply has the smaller number: 12 * DAY - 6 comes six
 * minutes after its question.
 */
const HOUR = 60
const DAY = 24 * HOUR

seedMessages(() => {
  const [customer, manager, service, admin] = [
    userOf('customer'),
    userOf('manager'),
    userOf('service'),
    userOf('admin'),
  ]
  const lines = [
    [12 * DAY, customer, admin, '请问门店周末几点关门？', true],
    [12 * DAY - 6, admin, customer, '周末营业到晚上九点，取药带上提货码就可以。', true],
    [3 * DAY, guest('刘桂芳'), service, '上次的阿胶糕吃着不错，还有货吗？', true],
    [DAY + 20, customer, manager, '陈店长，这周的养生课还有回放吗？', true],
    [DAY, manager, customer, '有的李阿姨，在“课程”里就能看，回放保留七天。', false],
    [2 * HOUR, guest('张德顺'), service, '小周，降压药是饭前吃还是饭后吃？', false],
    [2 * HOUR - 1, guest('张德顺'), service, '今天早上量的是 138/86。', false],
  ] as const
  for (const [minutesAgo, from, to, text, read] of lines) {
    postToPerson(to, text, { from, read, time: Date.now() - minutesAgo * 60_000 })
  }
})
