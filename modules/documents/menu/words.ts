import type { Editor } from '@tiptap/core'

export type Word = { word: string; from: number; to: number }

/** The run of signs around a place in a line. Whatever is no text, as a picture, ends it. */
function runAround(editor: Editor, position: number, signs: string): Word | undefined {
  const { parent, parentOffset } = editor.state.doc.resolve(position)
  if (!parent.isTextblock) return undefined
  const text = parent.textBetween(0, parent.content.size, '\n', '\n')
  const before = new RegExp(`${signs}*$`, 'u').exec(text.slice(0, parentOffset))?.[0] ?? ''
  const after = new RegExp(`^${signs}*`, 'u').exec(text.slice(parentOffset))?.[0] ?? ''
  const from = position - before.length
  return before || after ? { word: before + after, from, to: position + after.length } : undefined
}

/** The whole word around a place, whatever letters it has. */
export const wordAt = (editor: Editor, position: number): Word | undefined =>
  runAround(editor, position, '[\\p{L}\\p{M}\\p{N}_]')

/** The whole word that somebody points at. */
export function wordAtPoint(editor: Editor, left: number, top: number): Word | undefined {
  const found = editor.view.posAtCoords({ left, top })
  return found ? wordAt(editor, found.pos) : undefined
}

/** Chooses what stands between two spaces around the caret, if nothing is chosen. Says whether something is. */
export function selectWordAtCaret(editor: Editor): boolean {
  const { selection } = editor.state
  if (!selection.empty) return true
  const run = runAround(editor, selection.from, '\\S')
  if (run) editor.commands.setTextSelection(run)
  return run !== undefined
}
