import { wordPieces } from './linePieces'

/** Letters, stops and brackets of scripts that have no blanks between words. */
const unspaced = /[\u0e00-\u0eff\u1000-\u109f\u1780-\u17ff\u3000-\u30ff\u3400-\u9fff\uf900-\ufaff\uff00-\uff65]/
const opening = /^[（「『【〈《“‘([]+$/u
const wide = /[\u1100-\u115f\u2e80-\ua4cf\uac00-\ud7a3\uf900-\ufaff\uff00-\uff60]/g

/** The words of a text, also where it has no blanks between them, each with the stops and the blank behind it. */
export function spokenWords(text: string): string[] {
  return (text.trim().match(/\S+\s*/g) ?? []).flatMap((part) => {
    const written = part.trimEnd()
    const whole = written === part ? part : `${written} `
    if (!unspaced.test(written)) return whole
    const words: string[] = []
    let before = ''
    for (const piece of wordPieces(whole)) {
      if (opening.test(piece)) before += piece
      else if (words.length > 0 && !before && !/[\p{L}\p{N}]/u.test(piece)) words.push(words.pop() + piece)
      else {
        words.push(before + piece)
        before = ''
      }
    }
    return before ? [...words, before] : words
  })
}

/** What stands between two words or sentences: nothing in scripts that have no blanks there. */
export const blankBetween = (before: string, after: string): '' | ' ' =>
  unspaced.test(before.slice(-1)) || unspaced.test(after.charAt(0)) ? '' : ' '

/** Words or sentences one after the other, as their script writes them. */
export const joinWords = (words: string[]): string =>
  words.reduce((text, word) => (text ? text + blankBetween(text, word) + word : word), '')

/** How long a line is, in letters. Chinese, Japanese and Korean signs have the room of two. */
export const lineLength = (text: string): number => text.length + (text.match(wide)?.length ?? 0)
