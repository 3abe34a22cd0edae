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

function installDependencies() {
  const stamp = 'node_modules/.installed-lock'
  const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return
  run('npm ci --no-audit --no-fund')
  rmSync(stamp, { force: true })
  writeFileSync(stamp, lock)
}

function installBrowser() {
  const hasFonts = process.platform !== 'linux' || succeeds('fc-list :lang=zh | grep -q .')
  const missing = [!findChromium() && 'chromium-headless-shell', !hasFonts && 'fonts-noto-cjk'].filter(Boolean)
  if (missing.length === 0) return

  if (succeeds('apt-get --version')) {
    const apt = `${process.getuid() === 0 ? '' : 'sudo '}env DEBIAN_FRONTEND=noninteractive apt-get -qq`
    run(`${apt} update && ${apt} install -y ${missing.join(' ')}`)
  } else if (!findChromium()) {
    run('npx playwright install chromium')
  }
}

installDependencies()
if (process.argv.includes('--browser')) installBrowser()
