export interface VideoHandle {
  play(): void
  pause(): void
  seek(seconds: number): void
}

/** Controls the `video` with this id. Pass the component that holds it; a page may leave that out. */
export const videoHandle = (id: string, owner?: object | null): VideoHandle => uni.createVideoContext(id, owner)
