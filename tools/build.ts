import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'
import { buildRelease, RELEASE_TARGETS } from './lib/bundles'
import { filesUnder } from './lib/files'
import { main } from './lib/run'

/** Traces of the sandbox's device and of its demo accounts. */
const SANDBOX_TRACES = /\/sandbox\/|sandbox-os|模拟手机|qihe2026|13[89]0000000\d/

/**
 * What the oldest web views that the manifest admits (Chrome 84, iOS 14.5) do not know: a rule with one of these has no
 * effect there. The build writes `inset` out wherever all its values are numbers.
 */
const TOO_NEW_STYLES =
  /[{;](inset|aspect-ratio|translate|rotate|scale)\s*:|:(has|is|where|focus-visible)\b|:not\([^)]*,|@(layer|container)\b|\d[dls]v[hw]\b/

function placeholderSettings() {
  const files = ['.env', '.env.local'].filter((file) => existsSync(file))
  const values = Object.assign({}, ...files.map((file) => parseEnv(readFileSync(file, 'utf8'))))
  return Object.keys(values).filter((name) => /\.invalid\b|^placeholder/.test(process.env[name] ?? values[name]))
}

main(async () => {
  await buildRelease()

  const bundles = RELEASE_TARGETS.map((target) => `dist/build/${target}`)
  const leaks = bundles.flatMap(filesUnder).filter((file) => SANDBOX_TRACES.test(readFileSync(file, 'utf8')))
  if (leaks.length > 0) throw new Error(`Sandbox code or data in a release:\n${leaks.join('\n')}`)

  const styles = bundles.filter((folder) => !folder.endsWith('/h5')).flatMap(filesUnder)
  for (const file of styles.filter((name) => name.endsWith('.css'))) {
    const [tooNew] = TOO_NEW_STYLES.exec(readFileSync(file, 'utf8')) ?? []
    if (tooNew) throw new Error(`Older phones do not know "${tooNew}" in ${file}`)
  }
  console.log(`Built ${bundles.join(', ')}`)

  const placeholders = placeholderSettings()
  if (placeholders.length > 0)
    console.log(`Still at their placeholder (set them in .env.local): ${placeholders.join(', ')}`)
})
