// The light build has the full one's interface but ships without types.
declare module 'hls.js/light' {
  export { default } from 'hls.js'
}
