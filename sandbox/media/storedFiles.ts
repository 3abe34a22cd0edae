import { defineState } from '../core/state'
import { web } from '../core/web'

/** What has been uploaded, by the path that serves it back. */
export const storedFiles = defineState(() => new Map<string, File>())

web.on('GET', ['/oss/*', '/uploads/*'], ({ req }) => {
  const file = storedFiles().get(req.path)
  // Whatever was uploaded must not run as a page of the sandbox's origin.
  const headers = { 'content-security-policy': 'sandbox' }
  return file ? new Response(file, { headers }) : new Response('NoSuchKey', { status: 404 })
})
