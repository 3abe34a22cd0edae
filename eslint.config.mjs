/*
 * Puts together the lint rules: the recommended sets first, then the project's own rules, then
 * blocks narrowed to certain files. Where several blocks set the same rule for a file, the last
 * one replaces the others, options included, so the order of the blocks matters. In this way
 * src/platform may use the framework's globals but not the DOM's, and src/platform/web is exempt
 * from both bans.
 */
import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import { layers } from './tools/eslint/layers.mjs'

/**
 * Makes one entry per name, all with the same message: forbid('No.', 'a', 'b') gives entries for
 * 'a' and 'b' that both say 'No.'.
 */
const forbid = (message, ...names) => names.map((name) => ({ name, message }))

const domGlobals = forbid(
  'Phones run page code without a DOM.',
  ...['window', 'document', 'location', 'navigator', 'history', 'localStorage', 'sessionStorage', 'fetch', 'WebSocket'],
  ...['URL', 'URLSearchParams', 'btoa', 'atob', 'TextEncoder', 'TextDecoder', 'Blob', 'Image', 'crypto', 'Intl'],
  ...['structuredClone', 'requestAnimationFrame', 'alert', 'confirm', 'Buffer', 'process'],
)
/**
 * Apart from the DOM names because the block for src/platform repeats only those. Options are
 * replaced, not merged, so a list there without the DOM names would lift that ban as well.
 */
const frameworkGlobals = forbid('Only src/platform touches the framework.', 'uni', 'plus', 'getCurrentPages', 'getApp')

/**
 * `prettier` comes after the recommended sets because it turns off formatting rules that they turn
 * on. A block with nothing but `ignores` leaves files out of the whole run, whereas `ignores`
 * beside `files` narrows that block alone.
 */
export default ts.config(
  // A starting Vite writes a copy of its config and deletes it again, and `npm test` lints while it builds.
  { ignores: ['dist', '**/*.timestamp-*.mjs'] },
  js.configs.recommended,
  ts.configs.strict,
  vue.configs['flat/recommended'],
  prettier,
  {
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      eqeqeq: 'error',
      'no-undef': 'off',
      'no-restricted-syntax': [
        'error',
        {
          selector: 'ObjectExpression > SpreadElement > ObjectExpression',
          message: 'Write the properties out: TypeScript does not check a spread for unknown keys.',
        },
      ],
      '@typescript-eslint/no-dynamic-delete': 'off',
      '@typescript-eslint/no-invalid-void-type': 'off',
      '@typescript-eslint/no-unused-vars': [
        'error',
        { argsIgnorePattern: '^_', varsIgnorePattern: '^_', ignoreRestSiblings: true },
      ],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
    },
  },
  { files: ['**/*.cjs'], rules: { '@typescript-eslint/no-require-imports': 'off' } },
  {
    files: ['src/**', 'webviews/**'].map((folder) => `${folder}/*.{ts,vue}`),
    ignores: ['**/*.test.ts'],
    plugins: { app: { rules: { layers } } },
    rules: { 'app/layers': 'error', 'no-console': 'error' },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/platform/web/**', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', ...domGlobals, ...frameworkGlobals],
      'vue/no-restricted-syntax': [
        'error',
        {
          selector:
            'VElement[name=/^(input|textarea)$/] > VStartTag:not(:has(VAttribute[key.name.name="input-label"]))',
          message: 'Give the field `v-input-label`: it also lets the app know of typed text.',
        },
        {
          selector: 'VElement[rawName=/^[A-Z]/] > VStartTag > VAttribute[directive=true]:has(VIdentifier[name="stop"])',
          message: "On phones a component's event comes too late to be stopped: do it on an element around it.",
        },
      ],
    },
  },
  {
    files: ['src/platform/**/*.{ts,vue}'],
    ignores: ['src/platform/web/**', '**/*.test.ts'],
    rules: { 'no-restricted-globals': ['error', ...domGlobals] },
  },
)
