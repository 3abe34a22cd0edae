import { spawn } from 'node:child_process'
import { buildSandboxBundle } from './lib/bundles'
import { main } from './lib/run'
import { PORT, printWelcome, serveSandbox } from './lib/serve'

// Like `npm start`, with hot reloading for src/. The web-view pages and the sandbox are read once, at the start.
main(async () => {
  await buildSandboxBundle()
  const sandbox = await serveSandbox(0)
  printWelcome(`http://127.0.0.1:${PORT}`)

  const env = { ...process.env, SANDBOX_URL: sandbox.url }
  spawn(`npx uni -m sandbox --host 127.0.0.1 --port ${PORT}`, { shell: true, stdio: 'inherit', env }).on(
    'exit',
    process.exit,
  )
})
