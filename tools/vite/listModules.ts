import { writeFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** Writes beside the web's output which modules each script holds, for the benchmarks: minified code no longer tells. */
export const listModules = (): Plugin => ({
  name: 'list-modules',
  apply: () => process.env.UNI_PLATFORM === 'h5',
  writeBundle({ dir }, bundle) {
    const scripts = Object.values(bundle).filter((file) => file.type === 'chunk')
    const modules = Object.fromEntries(scripts.map(({ fileName, moduleIds }) => [fileName, moduleIds]))
    writeFileSync(`${dir}.modules.json`, JSON.stringify(modules))
  },
})
