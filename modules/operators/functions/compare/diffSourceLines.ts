import { type DiffPiece, diffPieces } from '~/packages/core/documents/diffPieces'

/** What was removed and added between two texts, line by line. */
export const diffSourceLines = (older: string, newer: string): DiffPiece[] =>
  diffPieces(older.split('\n'), newer.split('\n'))
