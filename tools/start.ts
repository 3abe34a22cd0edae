/*
 * Builds the sandbox bundle, then serves it and prints the welcome.
 */
import { buildSandboxBundle } from './lib/bundles'
import { main } from './lib/run'
import { PORT, printWelcome, serveSandbox } from './lib/serve'

main(async () => {
  console.log('Building…')
  await buildSandboxBundle()
  printWelcome((await serveSandbox(PORT)).url)
})
