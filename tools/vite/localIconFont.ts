import type { Plugin } from 'vite'

const REMOTE_FONT_FACE = /@font-face\s*\{[^}]*url\(['"]?https?:[^}]*\}/g

/**
 * The UI kit declares its icon font twice, from a CDN and from its own package; this keeps only the bundled one.
 * A plugin without `enforce` sees a style block after Sass has compiled it and before it is collected.
 */
export function localIconFont(): Plugin {
  return {
    name: 'local-icon-font',
    transform(code, id) {
      if (!id.includes('wd-icon.vue') || !id.includes('type=style')) return null
      return { code: code.replace(REMOTE_FONT_FACE, ''), map: null }
    },
  }
}
