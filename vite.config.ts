import { resolve } from 'node:path'
import uni from '@dcloudio/vite-plugin-uni'
import { defineConfig } from 'vite'
import { lazyLaunch } from './tools/vite/lazyLaunch'
import { leanStart } from './tools/vite/leanStart'
import { listModules } from './tools/vite/listModules'
import { onlyUsedIcons } from './tools/vite/onlyUsedIcons'
import { quietImLibrary } from './tools/vite/quietImLibrary'

function deviceFolder(mode: string) {
  if (mode === 'sandbox') return 'sandbox/device'
  return process.env.UNI_PLATFORM === 'h5' ? 'src/platform/web' : 'src/platform/native'
}

export default defineConfig(({ mode }) => ({
  // The web chat's console opens the web release at "/web#/…", where relative addresses would miss the folder.
  base: mode === 'production' && process.env.UNI_PLATFORM === 'h5' ? '/web/' : undefined,
  plugins: [uni(), onlyUsedIcons(), quietImLibrary(), leanStart(), lazyLaunch(), listModules()],
  resolve: { alias: { '@device': resolve(__dirname, deviceFolder(mode), 'index.ts') } },
  css: { preprocessorOptions: { scss: { quietDeps: true } } },
  build: {
    reportCompressedSize: false,
    // A phone runs the script in an engine as old as its system.
    ...(process.env.UNI_PLATFORM !== 'h5' && { target: 'es2019' }),
    ...(mode === 'sandbox' && { minify: false }),
  },
  // Without the pages here, the dev server meets their libraries one by one and reloads the app for each.
  optimizeDeps: { entries: ['src/pages/**/*.vue'] },
  // `npm run dev` serves the app from here and leaves the rest of the origin to the sandbox.
  server: process.env.SANDBOX_URL
    ? {
        strictPort: true,
        proxy: {
          '^/(?!$|\\?|@|src/|node_modules/|static/(?!.*/index\\.(html|js|css))|sandbox/device/)': {
            target: process.env.SANDBOX_URL,
            ws: true,
          },
        },
      }
    : undefined,
}))
