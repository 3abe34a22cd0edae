/*
 * Offers the builder of the sandbox bundle as the default export, the form in which Playwright
 * takes a global setup.
 */
import { buildSandboxBundle } from '../../tools/lib/bundles'

export default buildSandboxBundle
