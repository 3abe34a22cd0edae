/*
 * Rewrites named imports from `lucide-static` into one default import per icon. The package's
 * index is read once, when the plugin is created, into a map from export name to file, and
 * `transform` looks names up there.
 */
import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const FOLDER = 'lucide-static/dist/esm'
const ICON_IMPORT = /import\s*\{([^}]+)\}\s*from\s*['"]lucide-static['"]/g

function readIconFiles() {
  const index = readFileSync(`node_modules/${FOLDER}/lucide-static.mjs`, 'utf8')
  const exports = [...index.matchAll(/export \{([^}]+)\} from '\.\/(.+)'/g)]
  return new Map(exports.flatMap(([, names = '', file]) => names.split(/\W+/).map((name) => [name, file])))
}

/** Imports each icon from its own file. Through the package's index, every build would read some two thousand. */
export function onlyUsedIcons(): Plugin {
  const files = readIconFiles()

  // `House as Home` becomes `import Home from` the file listed for `House`. The empty piece after
  // a trailing comma yields no import.
  function importOne(specifier: string) {
    const [name = '', localName = name] = specifier.trim().split(/\s+as\s+/)
    return name && `import ${localName} from '${FOLDER}/${files.get(name)}';`
  }

  return {
    name: 'only-used-icons',
    apply: 'build',
    enforce: 'post',
    transform(code) {
      if (!code.includes('lucide-static')) return null
      return {
        code: code.replace(ICON_IMPORT, (_, list: string) => list.split(',').map(importOne).join('')),
        map: null,
      }
    },
  }
}
