/*
 * Starts the sandbox server for the command-line tools and prints the addresses and demo accounts
 * for using it. The address that `printWelcome` needs comes from the server that `serveSandbox`
 * resolves with.
 */
import { accounts, DEMO_PASSWORD } from '../../sandbox/seed/account/users'
import { startSandbox } from '../../sandbox/server'
import { SANDBOX_BUNDLE } from './bundles'

export const PORT = Number(process.env.PORT ?? 5173)

export async function serveSandbox(port: number) {
  try {
    return await startSandbox({ port, bundle: SANDBOX_BUNDLE })
  } catch (error) {
    // Just a taken port gets the friendlier message; other errors pass through unchanged.
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
    throw new Error(`Port ${port} is in use. Stop what holds it, or set PORT to another.`)
  }
}

export function printWelcome(url: string) {
  console.log(`\n栖禾健康  ${url}/\nAccounts and controls  ${url}/sandbox/\n`)
  for (const [account, { name, phone = '', about }] of Object.entries(accounts)) {
    console.log(`  ${account.padEnd(11)} ${phone.padEnd(12)} ${name}: ${about}`)
  }
  console.log(`\nStaff sign in with the password ${DEMO_PASSWORD}.`)
}
