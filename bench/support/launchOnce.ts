// node --jitless launchOnce.ts <framework script> <release folder>
// Prints the processor time, in milliseconds, from reading the app's script to the first page's going to the screen.
import { readFileSync } from 'node:fs'
import { setImmediate } from 'node:timers/promises'
import { createLauncher } from '../../tests/support/phoneEngine/launcher'
import { createNotes } from '../../tests/support/phoneEngine/notes'

async function launchOnce(framework = '', release = '') {
  // No answer ever comes: what is timed is the page's first drawing.
  globalThis.fetch = () => new Promise(() => {})
  const launch = createLauncher({ frameworkCode: readFileSync(framework, 'utf8'), release })

  let start = process.cpuUsage()
  const { screen, drawn } = createNotes()
  const phone = launch({ origin: '', address: '/pages/index/index', osName: 'android', screen }, () => {
    start = process.cpuUsage()
  })
  while (!drawn().includes('首页')) await setImmediate()
  const { user, system } = process.cpuUsage(start)
  console.log(((user + system) / 1000).toFixed(1))
  phone.switchOff()
}

void launchOnce(...process.argv.slice(2))
