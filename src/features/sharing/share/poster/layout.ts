import type { Frame, Size, TextElement } from './description'

/** Where to draw a picture so that it covers the area, centred, with the overflow cut off equally on both sides. */
export function coverFit(picture: Size, area: Size): Frame {
  const scale = Math.max(area.width / picture.width, area.height / picture.height)
  const width = picture.width * scale
  const height = picture.height * scale
  return { left: (area.width - width) / 2, top: (area.height - height) / 2, width, height }
}

/** In ems. An estimate, since not every phone's canvas can measure a text without a round trip. */
const widthOf = (text: string) => [...text].reduce((sum, char) => sum + (char <= '~' ? 0.62 : 1), 0)

/** Breaks a text into lines; one that is too long ends in an ellipsis. */
export function wrapText({ text, width, size, maxLines }: Pick<TextElement, 'text' | 'width' | 'size' | 'maxLines'>) {
  const fits = (line: string) => widthOf(line) * size <= width
  const lines: string[] = []
  let line: string[] = []

  for (const char of text.replace(/\s+/g, ' ')) {
    if (fits(line.join('') + char)) {
      line.push(char)
    } else if (lines.length + 1 < maxLines) {
      lines.push(line.join(''))
      line = [char]
    } else {
      while (line.length && !fits(`${line.join('')}…`)) line.pop()
      line.push('…')
      break
    }
  }
  return [...lines, line.join('')]
}
