import type Hls from 'hls.js'

declare global {
  interface Window {
    /** Set by the script "hls.js", which the build puts beside the page. */
    Hls?: typeof Hls
  }
}

let loading: Promise<typeof Hls> | undefined

/** The library is as large as the rest of the page, and few streams need it. After a failure the next call tries again. */
export function loadHls() {
  return (loading ??= new Promise<typeof Hls>((resolve, reject) => {
    const script = document.createElement('script')
    script.src = 'hls.js'
    script.onload = script.onerror = () => {
      script.remove()
      if (window.Hls) return resolve(window.Hls)
      loading = undefined
      reject(new Error('hls.js did not load'))
    }
    document.head.append(script)
  }))
}
