import { ignore } from '@/utils/async'

function apply(keepScreenOn: boolean) {
  if (typeof uni.setKeepScreenOn === 'function') uni.setKeepScreenOn({ keepScreenOn, fail: ignore })
}

const hold = () => apply(true)
/** Android would keep the screen on in the next app too. */
const release = () => apply(false)

/** A call may ring during a broadcast, and end before it. */
let holders = 0

/** Keeps the phone from locking by itself while the app is in front. Returns the function that ends this. */
export function keepScreenOn() {
  if (!holders++) {
    hold()
    uni.onAppShow(hold)
    uni.onAppHide(release)
  }
  return () => {
    if (--holders) return
    release()
    uni.offAppShow(hold)
    uni.offAppHide(release)
  }
}
