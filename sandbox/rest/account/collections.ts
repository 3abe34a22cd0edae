/*
 * Lists a user's favourites and browsing history, and deletes entries from the history. Both lists
 * hold marks that carry just a target id, which rowOf turns into a full row when asked.
 */
import type { CollectionRow } from '@/api/types/collection'
import { sameId } from '@/utils/loose'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import type { Table } from '../../core/state'
import { browseHistory, favourites, type Mark } from '../../seed/account/collections'
import { medicines } from '../../seed/shop/medicines'
import { packageRecord, packages } from '../../seed/shop/packages'
import { medicineSummary } from '../../seed/shop/quotes'
import type { User } from '../../seed/account/users'

/**
 * A mark doesn't say what it points to: the target is looked up among the packages first and taken
 * for a medicine if none matches.
 */
function rowOf({ id, target_id }: Mark): CollectionRow {
  const found = packages().rows.find((row) => row.medicine_set_id === target_id)
  if (!found) return { id, medicine: medicineSummary(medicines().get(target_id)) }
  const { id: quote_id, title, price, image } = packageRecord(found)
  const images = image.map(({ url }) => url)
  return { id, medicine_set_id: target_id, medicine_set: { quote_id, title, min_price: price, images } }
}

/**
 * Rows are stored oldest first. Filtering makes a new array, so reversing it leaves the table's
 * own order alone.
 */
const newestOf = (marks: Table<Mark>, user: User) => marks.rows.filter((row) => row.user_id === user.id).reverse()

on('getCollectionList', ({ params, user }) => paged(newestOf(favourites(), user).map(rowOf), params))

on('getBrowseHistory', ({ params, user }) => paged(newestOf(browseHistory(), user).map(rowOf), params))

on('delBrowseHistory', ({ all, user }) => {
  // Starts from the user's own rows, so foreign ids in the request have no effect, and collects
  // the matches before removing the first.
  const named = newestOf(browseHistory(), user).filter((row) => all('ids').some((id) => sameId(id, row.id)))
  named.forEach(({ id }) => browseHistory().remove(id))
})
