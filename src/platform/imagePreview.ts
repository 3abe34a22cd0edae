import { ignore } from '@/utils/async'

/** In a file of its own, so that on the web the viewer loads only with the pages that open it. */
export function previewImages(urls: string[], current = urls[0]) {
  uni.previewImage({ urls, current, fail: ignore })
}
