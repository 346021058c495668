import { diffPieces } from '~/packages/core/documents/diffPieces'
import { isWithoutSpaces } from '~/packages/core/documents/wordsIn'
import { wordPieces } from '~/packages/core/languages/linePieces'

export type WordPiece = { value: string; added?: true; removed?: true }

const wordsOf = (text: string) => text.split(/\s+/).filter(Boolean)

/** Japanese, Chinese or Thai: the pieces are then the texts themselves, with no spaces added. */
export const isComparedWhole = (oldText: string, newText: string): boolean => isWithoutSpaces(oldText || newText)

/** Two texts against each other, word by word, in the order in which they are read. */
export function compareWords(oldText: string, newText: string): WordPiece[] {
  if (isComparedWhole(oldText, newText))
    return diffPieces(wordPieces(oldText), wordPieces(newText)).map(({ op, left, right }) => ({
      value: (left ?? right).text,
      ...(op === 'added' && { added: true }),
      ...(op === 'removed' && { removed: true }),
    }))
  const [before, after] = [wordsOf(oldText), wordsOf(newText)]
  const pieces: WordPiece[] = []
  let [old, next] = [0, 0]
  while (old < before.length || next < after.length) {
    const [gone, come] = [before[old], after[next]]
    const remove = () => {
      pieces.push({ value: `${gone} `, removed: true })
      old += 1
    }
    const add = () => {
      pieces.push({ value: `${come} `, added: true })
      next += 1
    }
    if (gone === undefined) add()
    else if (come === undefined) remove()
    else if (gone === come) {
      pieces.push({ value: `${gone} ` })
      old += 1
      next += 1
    } else {
      const comeLater = before.indexOf(come, old)
      const goneLater = after.indexOf(gone, next)
      if (comeLater >= 0 && (goneLater < 0 || comeLater - old < goneLater - next)) remove()
      else add()
    }
  }
  return pieces
}
