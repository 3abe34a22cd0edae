import { system } from './system'

// On Android and iOS a page's <video> is native and lies above all that the page draws, its own children included.
// Only cover views, the title bar and the system's toasts and modals (at 999) show on top of it.
const STYLE = `
  :where(uni-video) { position: relative }
  uni-video, [data-holds-video] { z-index: 997 !important }
  body:has(uni-video) .uni-page-head { z-index: 998 !important }
  .uni-video-slot > :not(uni-cover-view, uni-cover-image) { display: none !important }
`

const videos = document.getElementsByTagName('uni-video')
let lifted: Element[] = []

function isLayer(element: Element) {
  const { zIndex, position } = getComputedStyle(element)
  return zIndex !== 'auto' || position === 'fixed' || position === 'sticky'
}

/** A video can rise no higher than the layers around it, so those rise with it while it shows. */
function liftLayers() {
  for (const layer of lifted) layer.removeAttribute('data-holds-video')
  lifted = []
  for (const video of videos) {
    if (!video.checkVisibility({ visibilityProperty: true })) continue
    for (let around = video.parentElement; around; around = around.parentElement) {
      if (isLayer(around)) lifted.push(around)
    }
  }
  for (const layer of lifted) layer.setAttribute('data-holds-video', '')
}

if (['android', 'ios'].includes(system.os())) {
  document.head.append(Object.assign(document.createElement('style'), { textContent: STYLE }))
  new MutationObserver(liftLayers).observe(document.body, {
    subtree: true,
    childList: true,
    attributeFilter: ['class', 'style'],
  })
}
