import type { Node, Program } from 'estree'
import type { Plugin } from 'vite'

const RUNTIME = '/@dcloudio/uni-h5/dist/uni-h5.es.js'

/** The exports that only some pages need, by the module that they move to. */
const PARTS: Record<string, string[]> = {
  canvas: [
    'Canvas',
    'createCanvasContext',
    'canvasToTempFilePath',
    'canvasGetImageData',
    'canvasPutImageData',
    // It can hand out a canvas's context.
    'createSelectorQuery',
  ],
  video: ['Video', 'createVideoContext'],
  picker: ['Picker', 'PickerView', 'PickerViewColumn'],
  richText: ['RichText'],
  slider: ['Slider'],
  preview: ['previewImage', 'closePreviewImage'],
  webView: ['WebView'],
  socket: [
    'connectSocket',
    'sendSocketMessage',
    'closeSocket',
    'onSocketOpen',
    'onSocketError',
    'onSocketMessage',
    'onSocketClose',
  ],
}

/** The whole API as one object, which would hold every part in the core. A build imports each call by its name. */
const WHOLE_API = ['api', 'uni$1']

interface Statement {
  text: string
  isImport: boolean
  declares: string[]
  /** Every name in it, local ones included: one too many only keeps more code in the core. */
  mentions: Set<string>
}

function namesIn(node: unknown, names = new Set<string>()) {
  if (typeof node !== 'object' || !node) return names
  const { type, name, computed } = node as Record<string, unknown>
  if (type === 'Identifier') names.add(String(name))
  for (const [key, child] of Object.entries(node)) {
    if (computed || (key !== 'property' && key !== 'key')) namesIn(child, names)
  }
  return names
}

function declaredBy(node: Node) {
  if (node.type === 'VariableDeclaration') return [...namesIn(node.declarations.map(({ id }) => id))]
  if (node.type === 'ImportDeclaration') return node.specifiers.map(({ local }) => local.name)
  return node.type === 'FunctionDeclaration' || node.type === 'ClassDeclaration' ? [node.id.name] : []
}

/** The top-level statements, and the local name behind each export. */
function readRuntime(code: string, program: Program) {
  const statements: Statement[] = []
  const localNames = new Map<string, string>()
  const nameOf = (node: Node) => [...namesIn(node)].join()

  for (const node of program.body) {
    if (node.type === 'ExportNamedDeclaration') {
      for (const { exported, local } of node.specifiers) localNames.set(nameOf(exported), nameOf(local))
      continue
    }
    const { start, end } = node as Node & { start: number; end: number }
    const isImport = node.type === 'ImportDeclaration'
    statements.push({ text: code.slice(start, end), isImport, declares: declaredBy(node), mentions: namesIn(node) })
  }
  localNames.delete('uni')
  return {
    statements: statements.filter(({ declares }) => !declares.some((name) => WHOLE_API.includes(name))),
    localNames,
  }
}

/** The code of a core and of each part, by module id; the runtime's own id only passes their exports on. */
function split(id: string, code: string, program: Program) {
  const { statements, localNames } = readRuntime(code, program)
  const declarations = new Map(statements.flatMap((statement) => statement.declares.map((name) => [name, statement])))
  const idOf = (part: string) => id.replace(/\.js$/, `.${part}.js`)

  function neededBy(exported: string[], always: Statement[] = []) {
    const declaring = (names: Iterable<string | undefined>) =>
      [...names].flatMap((name = '') => declarations.get(name) ?? [])
    const needed = new Set([...always, ...declaring(exported.map((name) => localNames.get(name)))])
    for (const { mentions } of needed) declaring(mentions).forEach((statement) => needed.add(statement))
    return needed
  }

  const coreExports = [...localNames.keys()].filter((name) => !Object.values(PARTS).flat().includes(name))
  const effects = statements.filter(({ isImport, declares }) => isImport || !declares.length)
  const core = neededBy(coreExports, effects)
  const parts = Object.entries(PARTS).map(([name, exported]) => ({ name, exported, needs: neededBy(exported) }))

  /** A statement moves only when a single part needs it. */
  function homeOf(statement: Statement) {
    const [part, another] = parts.filter(({ needs }) => needs.has(statement))
    return part && !another && !core.has(statement) ? part.name : 'core'
  }

  const statementsOf = (part: string) => statements.filter((statement) => homeOf(statement) === part)
  const lent = statementsOf('core').flatMap(({ declares }) => declares)
  const lend = `export { ${lent.map((name) => `${name} as _${name}`)} }`
  const borrow = `import { ${lent.map((name) => `_${name} as ${name}`)} } from ${JSON.stringify(idOf('core'))}`

  const modules = new Map<string, string>()
  const passedOn: string[] = []
  for (const { name, exported } of [{ name: 'core', exported: coreExports }, ...parts]) {
    const exports = `export { ${exported.map((key) => `${localNames.get(key)} as ${key}`)} }`
    const body = statementsOf(name).map(({ text }) => text)
    modules.set(idOf(name), [name === 'core' ? lend : borrow, ...body, exports].join('\n'))
    passedOn.push(`export { ${exported} } from ${JSON.stringify(idOf(name))}`)
  }
  return modules.set(id, passedOn.join('\n'))
}

/**
 * The framework's web runtime is one module, so whatever any page takes from it, such as the video player, would load
 * with the home page. This cuts the large, rarely used pieces out into modules that load with their pages.
 */
export function splitWebRuntime(): Plugin {
  let modules = new Map<string, string>()

  return {
    name: 'split-web-runtime',
    enforce: 'post',
    apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
    resolveId: {
      order: 'pre',
      handler: (id) => (modules.has(id) ? { id, moduleSideEffects: id.endsWith('.core.js') } : null),
    },
    load: { order: 'pre', handler: (id) => modules.get(id) },
    // The framework imports itself in a circle, but the module that passes the exports on ends up in no file.
    onLog: (_, { code, reexporter }) => !(code === 'CYCLIC_CROSS_CHUNK_REEXPORT' && reexporter?.endsWith(RUNTIME)),
    transform(code, id) {
      if (!id.endsWith(RUNTIME)) return null
      modules = split(id, code, this.parse(code))
      return { code: modules.get(id), map: null }
    },
  }
}
