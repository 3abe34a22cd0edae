import { apiCatalog, type ApiName } from '@/api/catalog'
import { sleep } from '@/utils/async'
import { ask, control, oneOf } from './controls'
import { defineState, onReset } from './state'

interface Scope {
  /** The entry to hit; any request when left out. */
  name?: ApiName
  /** How many requests to hit; one by default. */
  times?: number
}

interface Fault extends Scope {
  times: number
  /** Gives the answer, or nothing to let the handler give it. */
  strike: () => Promise<Response | void> | Response
}

const faults = defineState((): Fault[] => [])
const held = new Set<() => void>()
onReset(() => held.forEach((release) => release()))

function addFault({ name, times = 1 }: Scope, strike: Fault['strike']) {
  const fault = { name, times, strike }
  faults().push(fault)
  return () => void (fault.times = 0)
}

export function takeFault(names: ApiName[]) {
  const fault = faults().find(({ name, times }) => times > 0 && (!name || names.includes(name)))
  if (fault) fault.times--
  return fault?.strike()
}

const aRequest = oneOf<ApiName | undefined>('Request', () => [
  ['getHomePage', "the home page's"],
  [undefined, 'whichever comes next'],
  ...(Object.keys(apiCatalog) as ApiName[]).sort().map((name) => [name, name] as const),
])

// Each control returns the function that lifts its fault.

export const failNext = control(
  'faults/fail-next',
  'Refuse the next request',
  {
    name: aRequest,
    status: ask('HTTP status', 500),
    msg: ask('Message', '服务器异常'),
    times: ask('How many times', 1),
  },
  ({ status = 500, code = status, msg = '', ...scope }: Scope & { status?: number; code?: number; msg?: string }) =>
    addFault(scope, () => Response.json({ code, msg }, { status })),
)

export const answerNext = control(
  'faults/answer-next',
  'Answer the next request with other data',
  { name: aRequest, data: ask('Data, as JSON', null) },
  ({ data, total, ...scope }: Scope & { data: unknown; total?: number }) =>
    addFault(scope, () => Response.json({ code: 200, msg: 'success', data, total })),
)

control(
  'faults/delay-next',
  'Answer the next request late',
  { name: aRequest, ms: ask('Milliseconds', 3000) },
  ({ ms, ...scope }: Scope & { ms: number }) => addFault(scope, () => sleep(ms)),
)

/** Keeps requests waiting until the returned function is called: a delay for tests, which need no clock for it. */
export function holdNext(scope: Scope) {
  let open: () => void
  const gate = new Promise<void>((resolve) => (open = resolve))
  const lift = addFault(scope, () => gate)
  const release = () => {
    held.delete(release)
    lift()
    open()
  }
  held.add(release)
  return release
}
