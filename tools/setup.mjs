// Makes a fresh clone ready. Plain JavaScript, because it runs before anything is installed.
import { execSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { findChromium } from './lib/chromium.cjs'

const run = (command) => execSync(command, { stdio: 'inherit' })

function succeeds(command) {
  try {
    execSync(command, { stdio: 'ignore' })
    return true
  } catch {
    return false
  }
}

/**
 * The stamp holds the SHA-256 of the lock file that was last installed, so an unchanged
 * package-lock.json skips `npm ci`. It is written last: if the install throws, the new hash is not
 * recorded and the next run tries again.
 */
function installDependencies() {
  const stamp = 'node_modules/.installed-lock'
  const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return
  run('npm ci --no-audit --no-fund')
  rmSync(stamp, { force: true })
  writeFileSync(stamp, lock)
}

async function hasBrowser() {
  if (findChromium()) return true
  // Imported here and not at the top, because in a fresh clone the package exists only after
  // `installDependencies` has run. `executablePath` names where the browser belongs, so the file
  // itself is still checked.
  const { chromium } = await import('@playwright/test')
  return existsSync(chromium.executablePath())
}

function installPackages(names, sudo = 'sudo') {
  // Root gets an empty prefix, so a container without sudo works too.
  const apt = `${process.getuid?.() === 0 ? '' : sudo} env DEBIAN_FRONTEND=noninteractive apt-get -qq`
  return succeeds(`${apt} update && ${apt} install -y ${names}`)
}

async function installBrowser() {
  if (await hasBrowser()) {
    const hasFont = process.platform !== 'linux' || succeeds('fc-list :lang=zh | grep -q .')
    // Nobody is asked for a password for a mere font.
    if (hasFont || installPackages('fonts-noto-cjk', 'sudo -n')) return
    return console.warn('There is no Chinese font (fonts-noto-cjk), so the pages will show boxes for their text.')
  }

  console.log('Installing Chromium…')
  const hasApt = succeeds('apt-get --version')
  // Ubuntu has no such package.
  if (hasApt && installPackages('chromium-headless-shell fonts-noto-cjk')) return
  // `--with-deps` installs system packages through apt, so it is left out where apt is absent.
  const byPlaywright = `npx playwright install ${hasApt ? '--with-deps ' : ''}chromium`
  if (succeeds(byPlaywright)) return
  console.error(`Chromium is missing and could not be installed; "${byPlaywright}" tells why.`)
  process.exit(1)
}

installDependencies()
if (process.argv.includes('--browser')) await installBrowser()
