import { writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { test } from '@playwright/test'
import { bundleFramework } from '../tests/support/phoneEngine'
import { buildRelease } from '../tools/lib/bundles'
import { run } from '../tools/lib/run'
import { median, report } from './support/measure'

/** One launch may take half as long again as the next, so it takes many for a steady figure. */
const LAUNCHES = 30
const FRAMEWORK = 'dist/launch-framework.js'
const EAGER_BUNDLE = 'dist/launch-eager'

async function launchTime(bundle: string) {
  const output = await run(`node --jitless --import tsx bench/support/launchOnce.ts ${FRAMEWORK} ${bundle}`)
  return Number(/^[\d.]+$/m.exec(output)?.[0])
}

test('the launch on a phone without a JIT', async () => {
  await buildRelease(['app'])
  await run('npx uni build -p app', { EAGER_LAUNCH: '1', UNI_OUTPUT_DIR: resolve(EAGER_BUNDLE), CI: '1' })
  writeFileSync(FRAMEWORK, await bundleFramework())

  const lazy: number[] = []
  const eager: number[] = []
  for (let launch = 0; launch < LAUNCHES; launch++) {
    lazy.push(await launchTime('dist/build/app'))
    eager.push(await launchTime(EAGER_BUNDLE))
  }
  report({ name: 'Phone launch to the first page', value: median(lazy), unit: 'ms' })
  report({ name: 'The same, with all code evaluated at once', value: median(eager), unit: 'ms' })
  report({
    name: 'Phone launch: the one against the other',
    value: median(lazy) / median(eager),
    unit: '×',
    // It is about 0.6, and would be about 0.95 if the launch ran every page.
    limit: 0.7,
  })
})
