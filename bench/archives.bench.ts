/*
 * Seeds the sandbox with copies of one archive, opens the list on them and leaves the timing of
 * the appended pages to the shared paging helper.
 */
import { ArchiveId, archives } from '../sandbox/seed/archives/archives'
import { ARCHIVE_LIST } from '../tests/support/archives'
import { test } from '../tests/support/journey'
import { PAGES_BEYOND, reportAppendCosts } from './support/paging'

const LIST = { name: 'Archive list', rowClass: 'archive-row', pageSize: 20, latePage: 50 }

test('the archive list appends its fiftieth page as cheaply as its second', async ({ app }) => {
  test.setTimeout(300_000)
  const model = archives().get(ArchiveId.running)
  // Page 50 needs 50 × 20 = 1,000 rows, and PAGES_BEYOND adds 20 more for each page after it.
  for (let row = 0; row < (LIST.latePage + PAGES_BEYOND) * LIST.pageSize; row++) archives().insert(model)

  await app.open(ARCHIVE_LIST, { as: 'supervisor' })
  await reportAppendCosts(app, LIST)
})
