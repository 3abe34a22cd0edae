/** `--color-accent-strong` for native dialogs, which CSS tokens cannot reach. */
export const accentStrongColor = '#875D22'
