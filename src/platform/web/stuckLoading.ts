/**
 * When it is shown and hidden twice within two frames, as by two fast requests in a row, the runtime's loading overlay
 * loses track of its transition and stays for good. This mark on the body lets `framework.scss` hide it.
 */
export function markHiddenLoading() {
  const mark = (isHidden: boolean) => ({
    invoke: () => void document.body.classList.toggle('loading-hidden', isHidden),
  })
  uni.addInterceptor('showLoading', mark(false))
  uni.addInterceptor('hideLoading', mark(true))
}
