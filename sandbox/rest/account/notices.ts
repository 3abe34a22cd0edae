/*
 * Lists, counts, marks and deletes the notices of the signed-in user, each starting from that
 * user's rows alone.
 */
import { isTrue, sameId } from '@/utils/loose'
import { notFound, paged } from '../../core/answers'
import { on } from '../../core/rest'
import { notices } from '../../seed/account/notices'
import type { User } from '../../seed/account/users'

const noticesOf = (user: User) => notices().rows.filter((notice) => notice.user_id === user.id)

const ownNotice = (user: User, id: unknown) => noticesOf(user).find((notice) => sameId(notice.id, id))

on('getMessage', ({ params, user }) => {
  // A notice without is_read counts as unread, because both sides are turned into booleans.
  const rows = noticesOf(user).filter((notice) => Boolean(notice.is_read) === isTrue(params.is_read))
  return paged(rows.reverse(), params)
})

on('getMessageCount', ({ user }) => noticesOf(user).filter((notice) => !notice.is_read).length)

on('readMessage', ({ all, user }) => {
  // Ids that are unknown or belong to others are skipped silently, whereas delMessage answers not
  // found.
  for (const id of all('ids')) {
    const notice = ownNotice(user, id)
    if (notice) notice.is_read = true
  }
})

on('delMessage', ({ params, user }) => notices().remove((ownNotice(user, params.id) ?? notFound()).id))
