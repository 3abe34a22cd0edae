/**
 * Shown and hidden twice within two frames, as two fast requests in a row do, the runtime's loading overlay loses
 * track of its transition and stays for good. This mark on the body lets `framework.scss` take it away.
 */
export function markHiddenLoading() {
  const mark = (isHidden: boolean) => ({
    invoke: () => void document.body.classList.toggle('loading-hidden', isHidden),
  })
  uni.addInterceptor('showLoading', mark(false))
  uni.addInterceptor('hideLoading', mark(true))
}
