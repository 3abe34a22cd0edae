const { existsSync } = require('node:fs')
const { delimiter, join } = require('node:path')

/** The browser named by CHROMIUM_PATH, else one on PATH, the lightest first; undefined leaves the choice to Playwright. */
exports.findChromium = () => {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const candidates = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'].flatMap((name) =>
    folders.map((folder) => join(folder, name)),
  )
  return process.env.CHROMIUM_PATH || candidates.find((path) => existsSync(path))
}
