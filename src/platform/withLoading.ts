import { hideLoading, showLoading } from './feedback'

/** Shows the loading overlay while the task runs. Every answer takes it down, so wrap each request of a chain. */
export function withLoading<T>(task: () => Promise<T>, title = '', options?: { mask?: boolean }) {
  showLoading(title, options)
  return task().finally(hideLoading)
}
