/** `--color-accent` for native dialogs, which CSS tokens cannot reach. */
export const accentColor = '#C59C63'
