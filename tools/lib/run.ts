import { spawn } from 'node:child_process'
import { once } from 'node:events'

/** Runs a shell command quietly and resolves with its output; a failure rejects with that output. */
export async function run(command: string, env: Record<string, string> = {}) {
  const child = spawn(command, { shell: true, env: { ...process.env, ...env }, stdio: ['ignore', 'pipe', 'pipe'] })
  const chunks: Buffer[] = []
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk: Buffer) => chunks.push(chunk))

  const [code] = await once(child, 'close')
  const output = Buffer.concat(chunks).toString()
  if (code !== 0) throw new Error(`${command} failed:\n${output}`)
  return output
}

/** Runs a script's main function; a failure prints its message and sets the exit code. */
export function main(task: () => Promise<unknown>) {
  task().catch((error: Error) => {
    console.error(error.message)
    process.exit(1)
  })
}
