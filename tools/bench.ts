/*
 * Builds the release, runs the benchmarks in Playwright and prints their figures as a Markdown
 * table. The runs hand over their results through a file with one JSON object per line.
 */
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { FIGURES_FILE, type Figure } from '../bench/support/figures'
import { buildRelease } from './lib/bundles'
import { main, run } from './lib/run'

// `npm run bench -- chat` runs only the files whose name holds "chat".
main(async () => {
  // Figures left from an earlier run would otherwise appear in this table.
  rmSync(FIGURES_FILE, { force: true })
  await buildRelease()
  const failure = await run(
    `npx playwright test -c bench/playwright.config.ts ${process.argv.slice(2).join(' ')}`,
  ).then(
    () => undefined,
    (error: Error) => error,
  )

  const lines = existsSync(FIGURES_FILE) ? readFileSync(FIGURES_FILE, 'utf8').trim().split('\n') : []
  const rows = lines.map((line) => {
    const { name, value, limit, unit }: Figure = JSON.parse(line)
    const verdict = limit === undefined ? '' : value <= limit ? 'met' : 'MISSED'
    return `| ${name} | ${Number(value.toFixed(2))} ${unit} | ${limit === undefined ? '' : `${limit} ${unit}`} | ${verdict} |`
  })
  console.log(['| figure | measured | limit | |', '|---|---|---|---|', ...rows].join('\n'))
  // Thrown only now, so a failed run still prints what it measured.
  if (failure) throw failure
})
