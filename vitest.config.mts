import { resolve } from 'node:path'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

// Fixes the time zone, so that local dates come out alike on any machine.
process.env.TZ = 'Asia/Shanghai'

export default defineConfig({
  plugins: [vue()],
  resolve: {
    alias: {
      '@device': resolve(import.meta.dirname, 'src/platform/web/index.ts'),
      '@testing': resolve(import.meta.dirname, 'tests/unit'),
      '@': resolve(import.meta.dirname, 'src'),
    },
  },
  test: {
    include: ['{src,webviews,sandbox,tools}/**/*.test.ts'],
    setupFiles: 'tests/unit/setup.ts',
    restoreMocks: true,
    silent: 'passed-only',
    reporters: 'dot',
    testTimeout: 30_000,
  },
})
