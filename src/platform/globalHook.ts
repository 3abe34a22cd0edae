/** Puts a function into the app's global data, where a web view can reach it. Returns the function that removes it. */
export function setGlobalHook(name: string, hook: (message: unknown) => void) {
  const globalData = (getApp().globalData ??= {})
  globalData[name] = hook
  return () => {
    if (globalData[name] === hook) delete globalData[name]
  }
}
