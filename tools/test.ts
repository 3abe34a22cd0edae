import { totalmem } from 'node:os'
import { main, run } from './lib/run'

/** All checks at once take 8 GB of memory. On a smaller machine they run one after the other, which takes half of it. */
const isRoomy = totalmem() > 12 * 2 ** 30

/** Each keeps one core busy, and the journeys leave two free. */
const readers = {
  format: 'npx prettier --cache --cache-location dist/cache/prettier --check .',
  lint: 'npm run -s lint',
  types: 'npm run -s typecheck',
}

/** These take every core. They end before the journeys begin, so that they can't starve a page. */
const builders = {
  unit: 'npm run -s unit',
  release: 'npx tsx tools/build.ts',
  bundle: 'npx tsx tools/buildSandbox.ts',
}

async function check(name: string, command: string) {
  const started = Date.now()
  const { passed, output } = await run(command).then(
    (output) => ({ passed: true, output }),
    (error: Error) => ({ passed: false, output: error.message }),
  )
  console.log(`${passed ? '✓' : '✗'} ${name} (${Math.round((Date.now() - started) / 1000)} s)\n${output}`.trim())
  return passed
}

async function checkAll(commands: Record<string, string>) {
  const checks: Promise<boolean>[] = []
  for (const [name, command] of Object.entries(commands)) {
    checks.push(check(name, command))
    if (!isRoomy) await checks.at(-1)
  }
  return Promise.all(checks)
}

main(async () => {
  const reading = checkAll(readers)
  if (!isRoomy) await reading
  const built = await checkAll(builders)
  const walked = await check('journeys', 'npm run -s journeys')
  const results = [...built, walked, ...(await reading)]

  const failed = results.filter((passed) => !passed).length
  console.log(`\nchecks: ${results.length - failed} passed, ${failed} failed`)
  process.exitCode = failed > 0 ? 1 : 0
})
