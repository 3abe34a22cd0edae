export const colour = (hue: number, lightness: number, saturation = 45) => `hsl(${hue} ${saturation}% ${lightness}%)`

/** The largest font size, up to `max`, at which the label fits into `width`. */
export const fit = (label: string, width: number, max: number) => Math.min(max, Math.floor(width / label.length))
