/*
 * Builds the sandbox bundle from the command line, without serving it.
 */
import { buildSandboxBundle } from './lib/bundles'
import { main } from './lib/run'

main(buildSandboxBundle)
