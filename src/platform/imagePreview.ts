import { ignore } from '@/utils/async'

/** In a file of its own, so that on the web the viewer loads only with the pages that open it. */
export function previewImages(
  urls: string[],
  current = urls[0],
  options: Pick<UniApp.PreviewImageOptions, 'indicator' | 'loop'> = {},
) {
  uni.previewImage({ urls, current, ...options, fail: ignore })
}
