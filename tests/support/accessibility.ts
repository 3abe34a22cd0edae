import { readFileSync } from 'node:fs'
import type { Frame, Page } from '@playwright/test'
import type * as Axe from 'axe-core'

const axeScript = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** Contrast, and the rules whose findings axe calls critical. The others would only cost time. */
const RULES = [
  'color-contrast',
  ...['aria-allowed-attr', 'aria-required-attr', 'aria-required-children', 'aria-required-parent', 'aria-roles'],
  ...['aria-valid-attr', 'aria-valid-attr-value', 'aria-hidden-body', 'duplicate-id-aria', 'meta-refresh'],
  ...['area-alt', 'image-alt', 'input-image-alt', 'button-name', 'input-button-name', 'label', 'select-name'],
]

/** Colours that the product prescribes although they fall short of 4.5:1, each only in its place. */
const PRESCRIBED = [
  // The name of the active tab, in the theme colour.
  { within: '.custom-tabbar', colour: '#c59c63' },
  // The title "科普视频", white on teal.
  { within: '.uni-page-head', colour: '#2cc1b7' },
]

/** Runs in the page. */
async function runAxe({ rules, prescribed }: { rules: string[]; prescribed: typeof PRESCRIBED }) {
  // A text that still fades in would be measured paler than it is.
  for (const animation of document.getAnimations())
    if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish()

  const { axe } = window as unknown as { axe: typeof Axe }
  const { violations } = await axe.run({
    runOnly: rules,
    resultTypes: ['violations'],
    elementRef: true,
    iframes: false,
    preload: false,
  })

  return violations.flatMap(({ id, nodes }) =>
    nodes.flatMap(({ element, html, any, all, none }) => {
      const [check] = [...any, ...all, ...none]
      const colours = [check?.data?.fgColor, check?.data?.bgColor]
      if (prescribed.some(({ within, colour }) => colours.includes(colour) && element?.closest(within))) return []
      return `${id}: ${html.replace(/ data-v-\w+=""/g, '')} ${check?.message}`
    }),
  )
}

async function findingsIn(frame: Frame) {
  try {
    await frame.evaluate(axeScript)
    return await frame.evaluate(runAxe, { rules: RULES, prescribed: PRESCRIBED })
  } catch (error) {
    // A web view may be on its way out.
    if (frame.isDetached()) return []
    throw error
  }
}

/** What axe finds on the page and in its web views, a line for each element. */
export const accessibilityFindings = async (page: Page) => (await Promise.all(page.frames().map(findingsIn))).flat()
