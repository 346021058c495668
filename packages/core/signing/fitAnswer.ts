/** How wide letters are, in sizes of their text: the same on the screen and on paper, whose typefaces differ. */
const widths: [width: number, letters: string][] = [
  [0.28, " !',.:;`ijl|"],
  [0.4, '()-[]{}"Ifrt'],
  [0.52, '/\\?_*Jcsvxyz'],
  [0.74, '#&ABCDGHKNOPQRUVX'],
  [0.95, '%@MWmw'],
]
const known = new Map(widths.flatMap(([width, letters]) => Array.from(letters, (letter) => [letter, width] as const)))
const isWide = /[\p{Emoji_Presentation}\u1100-\u115f\u2e80-\ua4cf\uac00-\ud7a3\uf900-\ufaff\uff00-\uff60]/u
const isUnseen = /[\p{M}\p{Default_Ignorable_Code_Point}]/u

const widthOf = (text: string) => {
  let sum = 0
  for (const sign of text.normalize('NFD')) {
    if (!isUnseen.test(sign)) sum += known.get(sign) ?? (isWide.test(sign) ? 1.05 : 0.62)
  }
  return sum
}

/** Lines of at most `room` sizes of their text. A word that is longer than a line is cut. */
function breakLines(text: string, room: number): string[] {
  const lines: string[] = []
  let line = ''
  let used = 0
  for (const word of text.match(/\S+|\s+/g) ?? []) {
    const width = widthOf(word)
    for (const part of width > room ? Array.from(word) : [word]) {
      const more = part === word ? width : widthOf(part)
      if (line && used + more > room && part.trim()) {
        lines.push(line.trimEnd())
        line = ''
        used = 0
      }
      if (!line && !part.trim()) continue
      line += part
      used += more
    }
  }
  return [...lines, line.trimEnd()]
}

export type FittedAnswer = {
  lines: string[]
  /** Of the letters, in points. */
  size: number
  /** From line to line, in points. */
  lineHeight: number
  /** Whether it can be read without a lens. */
  fits: boolean
}

const smallest = 7
const closest = 1.04

/** Where the lines of an answer break in its field, and how large they are: as large as fits. `width` and `height` are points. */
export function fitAnswer(answer: string, { width, height }: { width: number; height: number }): FittedAnswer {
  const text = answer.trim().replaceAll(/\s+/g, ' ')
  const largest = Math.min(height * 0.6, 12)
  const least = Math.min(smallest, largest)
  for (let size = largest; ; size = size > least ? Math.max(least, size - 0.5) : size * 0.9) {
    const lines = breakLines(text, width / size)
    const fits = lines.length === 1 || lines.length * size * closest <= height
    if (!fits && size > 0.5) continue
    const lineHeight = Math.min(size * 1.25, height / lines.length)
    return { lines, size, lineHeight, fits: fits && size >= least }
  }
}
