import type { App, ComponentPublicInstance } from 'vue'

/**
 * On the web the framework passes a page's query as attributes, and Vue would put them on the page's root element:
 * a link ending in "?onclick=…" could then run script. Pages read their query with `usePageQuery` and inherit nothing.
 */
export function keepQueryOutOfMarkup(app: App) {
  app.mixin({
    beforeCreate(this: ComponentPublicInstance & { $mpType?: string }) {
      if (this.$mpType === 'page') Object.assign(this.$, { inheritAttrs: false })
    },
  })
}
