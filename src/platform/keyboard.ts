/** Reports the keyboard's height in px until the returned function is called. A browser makes room by itself. */
export function watchKeyboardHeight(report: (height: number) => void) {
  const listener = ({ height }: { height: number }) => report(height)
  // #ifndef H5
  uni.onKeyboardHeightChange(listener)
  // #endif
  return () => {
    // #ifndef H5
    uni.offKeyboardHeightChange(listener)
    // #endif
  }
}
