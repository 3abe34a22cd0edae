import { copyFileSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { onlyUsedIcons } from '../tools/vite/onlyUsedIcons'

const project = resolve(import.meta.dirname, '..')
const page = resolve(project, 'webviews', process.env.WEBVIEW ?? '')

const rtcOf = (mode: string) => (mode === 'sandbox' ? 'sandbox/device/rtc.ts' : 'webviews/voice-call/rtc/agora.ts')

/** Libraries that a page loads as a second classic script, when it needs them. */
const LATE_SCRIPTS: Record<string, Record<string, string>> = {
  'live-player': { 'hls.js': 'node_modules/hls.js/dist/hls.light.min.js' },
}

function copyPageFiles(dir: string) {
  copyFileSync(`${page}/index.html`, `${dir}/index.html`)
  for (const [name, source] of Object.entries(LATE_SCRIPTS[basename(page)] ?? {})) {
    copyFileSync(resolve(project, source), `${dir}/${name}`)
  }
}

// Phones load these pages from files, where modules do not run: each page is its index.html,
// one classic script (index.js, from main.ts) and one style sheet (index.css).
export default defineConfig(({ mode }) => ({
  root: page,
  envDir: project,
  plugins: [vue(), onlyUsedIcons(), { name: 'copy-page', writeBundle: ({ dir = '' }) => copyPageFiles(dir) }],
  resolve: { alias: { '@': resolve(project, 'src'), '@rtc': resolve(project, rtcOf(mode)) } },
  css: { preprocessorOptions: { scss: { additionalData: "@use '@/styles/mixins' as *;\n" } } },
  define: { 'process.env.NODE_ENV': '"production"', __VUE_OPTIONS_API__: 'false' },
  build: {
    target: 'es2018',
    cssTarget: 'chrome70',
    emptyOutDir: true,
    reportCompressedSize: false,
    lib: { entry: 'main.ts', formats: ['iife'], name: 'page', fileName: () => 'index.js' },
    rollupOptions: { output: { assetFileNames: 'index[extname]' } },
  },
}))
