export { hasHost } from './channel'
export { connectToHost } from './connection'
export { callHook, exposeHooks } from './hooks'
export { createRequests, type RequestTerms } from './requests'
