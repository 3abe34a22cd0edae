import type { Headers } from '../http'

export interface DocumentRequest {
  url: string
  header: Headers
  /** A file of this name is replaced. */
  fileName: string
  timeoutMs: number
}

export interface DocumentDownload {
  /** Resolves with any status, and with 0 when no answer came. After `abort` it need not settle. */
  finished: Promise<{ status: number; filePath?: string }>
  abort(): void
}

export interface AppOffer {
  action: 'view' | 'send'
  filePath: string
  mimeType: string
  /** Of the chooser. */
  title: string
}

/** Files that the app keeps in its private documents and hands to other apps. */
export interface DocumentService {
  download(request: DocumentRequest): DocumentDownload
  /** Android's chooser of apps; it rejects on every other system. */
  offer(offer: AppOffer): Promise<void>
  /** Leaves it to the system which app opens the file. */
  open(filePath: string): Promise<void>
  /** Whether the system has a sheet of its own for sharing a file. */
  canShare(): boolean
  share(filePath: string): Promise<void>
}
