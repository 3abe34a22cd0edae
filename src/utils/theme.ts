/** For the places that CSS tokens cannot reach: native dialogs and canvases. */
export const accentColor = '#C59C63'
