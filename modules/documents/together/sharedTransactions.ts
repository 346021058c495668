import type { Transaction } from '@tiptap/pm/state'

type Origin = { isChangeOrigin?: boolean; isUndoRedoOperation?: boolean }

const originOf = (tr: Transaction): Origin | undefined => tr.getMeta('y-sync$')

/** Whether a change comes out of what is written together: by a colleague, or by undo and redo. */
export const isReceived = (tr: Transaction): boolean => originOf(tr)?.isChangeOrigin === true

/** Whether a colleague made a change. Nothing here may add to it: their page has done so. */
export const isFromColleague = (tr: Transaction): boolean =>
  isReceived(tr) && originOf(tr)?.isUndoRedoOperation !== true
