import type { VNode } from 'vue'

export interface VideoHandle {
  play(): void
  pause(): void
  seek(seconds: number): void
  playbackRate(rate: number): void
  exitFullScreen(): void
}

/** Controls the `video` with this id. Pass the component that holds it; a page may leave that out. */
export const videoHandle = (id: string, owner?: object | null): VideoHandle => uni.createVideoContext(id, owner)

/**
 * For a `video`'s `@vue:before-unmount`. A browser goes on loading a removed video's stream, which keeps its whole
 * page in memory; a phone has no such element and ends its player by itself.
 */
export function releaseVideo({ el }: VNode) {
  const media: HTMLVideoElement | null | undefined = el?.querySelector?.('video')
  media?.removeAttribute('src')
  media?.load()
}
