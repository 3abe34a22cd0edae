// node --jitless launchOnce.ts <framework script> <release folder>
// Prints the processor time, in milliseconds, from reading the app's script to the first page's going to the screen.
import { readFileSync } from 'node:fs'
import { setImmediate } from 'node:timers/promises'
import { createLauncher } from '../../tests/support/phoneEngine/launcher'

async function launchOnce(framework = '', bundle = '') {
  // No answer ever comes: what is timed is the page's first drawing.
  globalThis.fetch = () => new Promise(() => {})
  const launch = createLauncher({ frameworkCode: readFileSync(framework, 'utf8'), bundle, osName: 'android' }, '', [])

  let start = process.cpuUsage()
  const phone = launch('/pages/index/index', {}, () => (start = process.cpuUsage()))
  while (!phone.drawn().includes('首页')) await setImmediate()
  const { user, system } = process.cpuUsage(start)
  console.log(((user + system) / 1000).toFixed(1))
  phone.switchOff()
}

void launchOnce(...process.argv.slice(2))
