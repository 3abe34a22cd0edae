import { readdirSync } from 'node:fs'
import { join } from 'node:path'

/** Every file below a folder, with "/" between the names on any system. */
export const filesUnder = (folder: string) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name).replaceAll('\\', '/'))
