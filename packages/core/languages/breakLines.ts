import { lettersOf, linePieces } from './linePieces'

/** Between two of them a line may end. Each has the blanks behind it. */
export function unbroken(paragraph: string): string[] {
  const pieces: string[] = []
  for (const piece of linePieces(paragraph)) {
    if (!piece.trim() && pieces.length > 0) pieces.push(pieces.pop() + piece)
    else pieces.push(...piece.split(/(?<=\p{L}-)(?=\S)/u))
  }
  return pieces
}

/** Breaks a text between its words, and within one only where that is longer than a whole line. */
export function breakLines(text: string, room: number, widthOf: (words: string) => number): string[] {
  return text.split('\n').flatMap((paragraph) => {
    const lines: string[] = []
    let line = ''
    const fits = (words: string) => widthOf(words.trimEnd()) <= room
    const add = (piece: string) => {
      if (line && !fits(line + piece)) {
        lines.push(line.trimEnd())
        line = ''
      }
      line += piece
    }
    for (const word of unbroken(paragraph)) {
      if (fits(word)) add(word)
      else for (const letter of lettersOf(word)) add(letter)
    }
    return [...lines, line]
  })
}
