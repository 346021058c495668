type Side = { /** Counted from 1. */ n: number; text: string }

export type DiffPiece =
  | { op: 'equal'; left: Side; right: Side }
  | { op: 'removed'; left: Side; right?: undefined }
  | { op: 'added'; left?: undefined; right: Side }

/** Each different piece as one number, so that comparing two costs the same however long they are. */
function numbered(texts: string[][]): Int32Array[] {
  const known = new Map<string, number>()
  return texts.map((pieces) =>
    Int32Array.from(pieces, (piece) => {
      const number = known.get(piece) ?? known.size
      known.set(piece, number)
      return number
    }),
  )
}

/**
 * Where removing an older piece leaves at least as much in common as adding the newer one: a bit for each pair of them. Of the
 * lengths themselves only two rows are ever needed.
 */
function removals(older: Int32Array, newer: Int32Array): (i: number, j: number) => boolean {
  const width = newer.length
  const bits = new Uint8Array(Math.ceil((older.length * width) / 8))
  let below = new Int32Array(width + 1)
  let row = new Int32Array(width + 1)
  for (let i = older.length - 1; i >= 0; i--) {
    for (let j = width - 1; j >= 0; j--) {
      const [down, right] = [below[j]!, row[j + 1]!]
      row[j] = older[i] === newer[j] ? below[j + 1]! + 1 : Math.max(down, right)
      if (down >= right) {
        const at = i * width + j
        bits[Math.floor(at / 8)]! |= 1 << (at % 8)
      }
    }
    ;[below, row] = [row, below]
  }
  return (i, j) => {
    const at = i * width + j
    return ((bits[Math.floor(at / 8)]! >> (at % 8)) & 1) === 1
  }
}

/** What was removed and added between two texts, piece by piece. A changed one is its removal, followed by its addition. */
export function diffPieces(left: string[], right: string[]): DiffPiece[] {
  const leftSide = (i: number): Side => ({ n: i + 1, text: left[i]! })
  const rightSide = (j: number): Side => ({ n: j + 1, text: right[j]! })
  const pieces: DiffPiece[] = []
  let start = 0
  while (start < left.length && start < right.length && left[start] === right[start]) {
    pieces.push({ op: 'equal', left: leftSide(start), right: rightSide(start) })
    start += 1
  }
  const [own = new Int32Array(), other = new Int32Array()] = numbered([left.slice(start), right.slice(start)])
  const isRemoved = removals(own, other)
  let [i, j] = [0, 0]
  while (i < own.length && j < other.length) {
    if (own[i] === other[j]) {
      pieces.push({ op: 'equal', left: leftSide(start + i++), right: rightSide(start + j++) })
    } else if (isRemoved(i, j)) pieces.push({ op: 'removed', left: leftSide(start + i++) })
    else pieces.push({ op: 'added', right: rightSide(start + j++) })
  }
  while (i < own.length) pieces.push({ op: 'removed', left: leftSide(start + i++) })
  while (j < other.length) pieces.push({ op: 'added', right: rightSide(start + j++) })
  return pieces
}
