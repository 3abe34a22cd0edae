import { copyFileSync } from 'node:fs'
import { resolve } from 'node:path'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { onlyUsedIcons } from '../tools/vite/onlyUsedIcons'

const project = resolve(import.meta.dirname, '..')
const page = resolve(project, 'webviews', process.env.WEBVIEW ?? '')

const rtcOf = (mode: string) => (mode === 'sandbox' ? 'sandbox/device/rtc.ts' : 'webviews/voice-call/rtc/agora.ts')

// Phones load these pages from files, where modules do not run: each page is its index.html,
// one classic script (index.js, from main.ts) and one style sheet (index.css).
export default defineConfig(({ mode }) => ({
  root: page,
  envDir: project,
  plugins: [
    vue(),
    onlyUsedIcons(),
    { name: 'copy-page', writeBundle: ({ dir = '' }) => copyFileSync(`${page}/index.html`, `${dir}/index.html`) },
  ],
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
