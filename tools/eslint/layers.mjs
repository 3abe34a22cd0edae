/*
 * An ESLint rule that checks where each import or re-export leads. It resolves the source to a
 * file of the project, compares the places of both files in the layers and areas, and then follows
 * value imports to see whether they lead back. Imports of packages resolve to nothing and are
 * passed over.
 */
import { existsSync, readFileSync, statSync } from 'node:fs'
import { posix, relative } from 'node:path'

/** From the top down. A layer imports its own files and those below. */
const LAYERS = ['pages', 'features', 'components', 'composables', 'common', 'store', 'platform', 'api', 'utils']

const STAFF_AREAS = ['trainees', 'archives', 'sales', 'pharmacy', 'workbench']

/** The store reaches the server through these, which in turn know no store. */
const BELOW_STORE = /^src\/common\/(request|environments|settings|signIn)\b/
const OPEN_TO_WEBVIEWS = /^src\/(utils|styles|api)\//

/**
 * From `src/pages/a.ts`, `@/utils/b` is tried as `src/utils/b`, `src/utils/b.ts` and
 * `src/utils/b/index.ts`. A folder of that name does not count as a hit.
 */
function resolveImport(from, source) {
  if (!/^(@\/|\.)/.test(source)) return undefined
  const base = source.startsWith('@/') ? `src/${source.slice(2)}` : posix.join(posix.dirname(from), source)
  return [base, `${base}.ts`, `${base}/index.ts`].find((path) => existsSync(path) && statSync(path).isFile())
}

function rankOf(path) {
  // Halfway between `store` (5) and `platform` (6): at 5.5 the store may import these files, but
  // they may not import the store.
  if (BELOW_STORE.test(path)) return LAYERS.indexOf('store') + 0.5
  return LAYERS.indexOf(path.split('/')[1])
}

const areaOf = (path) => /^src\/features\/([^/]+)\//.exec(path)?.[1]

/**
 * Returns the message to report, or something falsy if the import is allowed.
 */
function breach(from, to, typeOnly) {
  if (!/^(src|webviews)\//.test(to)) return `App code must not import ${to}.`
  if (from.startsWith('webviews/')) {
    const allowed =
      to.startsWith('webviews/') || (OPEN_TO_WEBVIEWS.test(to) && (typeOnly || !to.startsWith('src/api/')))
    return !allowed && 'A web-view page takes only utils, styles and api types from src.'
  }
  if (to.startsWith('webviews/')) return 'The app reaches a web-view page only over the bridge.'
  // Types of the API are open to `utils` too, although it lies below.
  if (to.startsWith('src/api/') && typeOnly) return false
  if (rankOf(to) >= 0 && rankOf(to) < rankOf(from)) return `${from} lies below ${to} and must not import it.`

  const reachesStaff = areaOf(from) && !STAFF_AREAS.includes(areaOf(from)) && STAFF_AREAS.includes(areaOf(to))
  return reachesStaff && `The area "${areaOf(from)}" serves customers and must not import from "${areaOf(to)}".`
}

/**
 * Skips `import type` and `export type`. Excluding `=` keeps `export const a = 'x'` from being
 * read as an import.
 */
const VALUE_IMPORT = /^(?:import|export)\s+(?!type\b)(?:[^'";=]*?\sfrom\s+)?'([^']+)'/gm
const importCache = new Map()

function importsOf(file) {
  if (!importCache.has(file)) {
    const sources = [...readFileSync(file, 'utf8').matchAll(VALUE_IMPORT)]
    importCache.set(file, sources.map(([, source]) => resolveImport(file, source)).filter(Boolean))
  }
  return importCache.get(file)
}

/** The chain of imports by which `file` leads to `goal`, if any. */
function chainTo(goal, file, seen = new Set()) {
  if (file === goal) return [file]
  // `seen` is shared by the whole search, so circles elsewhere cannot trap it and no file is
  // searched twice.
  if (seen.has(file)) return undefined
  seen.add(file)
  for (const next of importsOf(file)) {
    const chain = chainTo(goal, next, seen)
    if (chain) return [file, ...chain]
  }
  return undefined
}

/** Keeps imports running down the layers, never in a circle, and never from a customer area to a staff area. */
export const layers = {
  create(context) {
    const from = relative(context.cwd, context.filename).replaceAll('\\', '/')

    function check(node) {
      const to = node.source && resolveImport(from, node.source.value)
      if (!to) return
      const typeOnly = (node.importKind ?? node.exportKind) === 'type'
      // Starts at the imported file and looks for a way back. If `a` imports `b` and `b` imports
      // `a`, this gives `b → a`. Type imports vanish at run time and close no circle.
      const circle = !typeOnly && chainTo(from, to)
      const message = breach(from, to, typeOnly) || (circle && `Circular import: ${circle.join(' → ')}`)
      if (message) context.report({ node, message })
    }

    return { ImportDeclaration: check, ExportNamedDeclaration: check, ExportAllDeclaration: check }
  },
}
