/*
 * Builds the app for its platforms together with the web-view pages that each build carries in its
 * `static` folder. Every build step is guarded by a stamp file beside its output, holding a hash
 * of what went into it, so unchanged parts are skipped. App and web views build side by side and
 * are joined at the end.
 */
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { cp } from 'node:fs/promises'
import { resolve } from 'node:path'
import { filesUnder } from './files'
import { run } from './run'

export const SANDBOX_BUNDLE = 'dist/sandbox/h5'
export const RELEASE_TARGETS = ['h5', 'app', 'app-harmony'] as const

type Mode = 'production' | 'sandbox'

const webviewNames = () => readdirSync('webviews').filter((name) => existsSync(`webviews/${name}/index.html`))

/** Files that are no input of a build: tests, and the temporary copy of its config that a running Vite writes. */
const NO_SOURCE = /\.test\.ts$|\.timestamp-/

const sourcesUnder = (...folders: string[]) => folders.flatMap(filesUnder).filter((file) => !NO_SOURCE.test(file))

/** Runs a build step unless its output was made from these very files. */
export async function unlessFresh(output: string, sources: string[], build: () => Promise<unknown>) {
  const hash = createHash('sha256')
  const settings = readdirSync('.').filter((name) => name.startsWith('.env'))
  // File names are hashed along with contents, so a rename counts as a change. The lock file
  // stands for the installed dependencies.
  for (const file of [...sources, ...settings, 'package-lock.json']) hash.update(file).update(readFileSync(file))

  const stamp = `${output}.stamp`
  const digest = hash.digest('hex')
  if (existsSync(output) && existsSync(stamp) && readFileSync(stamp, 'utf8') === digest) return
  // Removed before the build, so a build that fails halfway leaves no stamp and runs again next
  // time.
  rmSync(stamp, { force: true })
  await build()
  writeFileSync(stamp, digest)
}

/** Builds every web-view page and returns the folder that holds them. */
async function buildWebviews(mode: Mode) {
  const folder = `dist/webviews/${mode}`
  const sources = sourcesUnder('webviews', 'src/utils', 'src/styles', 'src/api', 'sandbox/device', 'tools/vite')
  await Promise.all(
    webviewNames().map((name) =>
      unlessFresh(`${folder}/${name}`, sources, () =>
        run(`npx vite build -c webviews/vite.config.mts -m ${mode} --outDir "${resolve(folder, name)}"`, {
          WEBVIEW: name,
        }),
      ),
    ),
  )
  return folder
}

async function buildApp(platform: string, mode: Mode, output: string, webviews: Promise<string>) {
  const sources = [...sourcesUnder('src', 'sandbox/device', 'tools/vite'), 'vite.config.ts', 'index.html']
  const build = () => run(`npx uni build -p ${platform} -m ${mode}`, { UNI_OUTPUT_DIR: resolve(output), CI: '1' })
  const [pages] = await Promise.all([webviews, unlessFresh(output, sources, build)])
  // Copies even if the app itself was fresh, because a web view may have changed alone.
  for (const name of webviewNames()) await cp(`${pages}/${name}`, `${output}/static/${name}`, { recursive: true })
}

export const buildSandboxBundle = () => buildApp('h5', 'sandbox', SANDBOX_BUNDLE, buildWebviews('sandbox'))

export async function buildRelease(targets: readonly string[] = RELEASE_TARGETS) {
  // All targets await this one promise, so the web views are built once, not once per target.
  const webviews = buildWebviews('production')
  await Promise.all(targets.map((target) => buildApp(target, 'production', `dist/build/${target}`, webviews)))
}
