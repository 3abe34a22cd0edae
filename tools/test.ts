import { main, run } from './lib/run'

const checks = {
  format: 'npx prettier --cache --cache-location dist/cache/prettier --check .',
  lint: 'npm run -s lint',
  types: 'npm run -s typecheck',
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

main(async () => {
  const results = await Promise.all(Object.entries(checks).map(([name, command]) => check(name, command)))
  // The journeys come last and have the machine to themselves, so that no build can starve a page.
  results.push(await check('journeys', 'npm run -s journeys'))

  const failed = results.filter((passed) => !passed).length
  console.log(`\nchecks: ${results.length - failed} passed, ${failed} failed`)
  process.exitCode = failed > 0 ? 1 : 0
})
