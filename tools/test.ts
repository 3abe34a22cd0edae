import { main, run } from './lib/run'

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

const checkAll = (commands: Record<string, string>) =>
  Promise.all(Object.entries(commands).map(([name, command]) => check(name, command)))

main(async () => {
  const reading = checkAll(readers)
  const built = await checkAll(builders)
  const walked = await check('journeys', 'npm run -s journeys')
  const results = [...built, walked, ...(await reading)]

  const failed = results.filter((passed) => !passed).length
  console.log(`\nchecks: ${results.length - failed} passed, ${failed} failed`)
  process.exitCode = failed > 0 ? 1 : 0
})
