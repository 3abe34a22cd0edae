/**
 * The runtime's `video` drops the promise of `play()`, so a browser's refusal would surface as an uncaught error.
 * Pages learn of it from the missing play event, or from the error event.
 */
export function acceptRefusedPlayback() {
  const { play } = HTMLMediaElement.prototype
  HTMLMediaElement.prototype.play = function () {
    const started = play.call(this)
    started?.catch(() => undefined)
    return started
  }
}
