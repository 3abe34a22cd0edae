import { alert, confirm } from '@/platform/feedback'
import { ApiError } from '@/utils/failure'

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

interface Read<Item> {
  data: Item | undefined
  set: (item: Item) => unknown
}

/**
 * For a step that rests on what the user has read. If somebody has changed that meanwhile, it shows the record as it is
 * now, says so and ends the task as a failed request does. Without a `current` record, nobody is held up.
 */
export function requireUnchanged<Item>(
  read: Read<Item>,
  current: Item | null | undefined,
  contentOf: (item: Item) => unknown,
  text: string,
) {
  if (!current || !read.data || isSame(contentOf(read.data), contentOf(current))) return
  read.set(current)
  void alert({ content: text })
  throw new ApiError(text)
}

/** `typed`, except that what still stands as it was `opened` becomes what it is `now`. */
export function joinFields<Fields extends object>(typed: Fields, opened = typed, now = typed): Fields {
  const joined = { ...now }
  for (const field of Object.keys(typed) as (keyof Fields)[])
    if (!isSame(typed[field], opened[field])) joined[field] = typed[field]
  return joined
}

interface Edited<Fields> {
  /** The record as the form was opened with it. */
  opened: Fields
  /** As it is now; the form is sent as it stands without it. */
  current: Fields | null | undefined
  form: Fields
  /** If the user has changed one of these, all go out as in the form. */
  together: (keyof Fields)[]
  /** What the user is told of each field; one that it leaves out is sent as they have it. */
  textsOf: (fields: Fields) => string[]
}

/**
 * For a form that sends back a whole record: what the user has left alone is sent as others have left it. It asks where both
 * have changed the same field, and resolves with undefined if the user does not want to replace that.
 */
export async function joinChanges<Fields extends object>({ opened, current, form, together, textsOf }: Edited<Fields>) {
  if (!current) return form
  const joined = joinFields(form, opened, current)
  if (together.some((field) => !isSame(form[field], opened[field])))
    for (const field of together) joined[field] = form[field]

  const own = textsOf(joined)
  const news = textsOf(joinFields(current, opened, form)).filter((text) => text && !own.includes(text))
  const content = `刚刚已更新为：${news.join('，')}。仍保存您填写的内容？`
  return !news.length || (await confirm({ title: '提示', content })) ? joined : undefined
}
