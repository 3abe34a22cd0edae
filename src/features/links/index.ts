export { checkClipboard } from './clipboardCheck'
export { processAppWakeLinks } from './wakeLinks'
