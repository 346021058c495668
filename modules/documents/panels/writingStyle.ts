import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'

/** Something in the text that reads badly. */
export type StyleIssue = { from: number; to: number; reason: string; offender: string }

let linter: ReturnType<typeof loadLinter> | undefined

async function loadLinter() {
  // One of its parts writes to a variable that nobody declares.
  Object.assign(globalThis, { match: null })
  return (await import('write-good')).default
}

const checks = {
  passive: true,
  illusion: true,
  weasel: true,
  cliches: true,
  so: false,
  thereIs: false,
  adverb: false,
  tooWordy: false,
  eprime: false,
}

/** The text of a block, and for each of its letters the place in the document. */
function lettersOf(block: Node, start: number): { text: string; places: number[] } {
  let text = ''
  const places: number[] = []
  block.descendants((node, offset) => {
    if (!node.isText) return
    for (let at = 0; at < node.nodeSize; at += 1) places.push(start + offset + at)
    text += node.text
  })
  return { text, places }
}

/** Doubled words, weasel words, clichés and the passive voice, in the order of the text. */
export async function lintWritingStyle(editor: Editor | null | undefined): Promise<StyleIssue[]> {
  if (!editor) return []
  const lint = await (linter ??= loadLinter())
  const issues: StyleIssue[] = []
  editor.state.doc.descendants((block, position) => {
    if (!block.isTextblock) return true
    const { text, places } = lettersOf(block, position + 1)
    if (!text.trim()) return false
    for (const { index, offset, reason } of lint(text, checks)) {
      const [from, last] = [places[index], places[index + offset - 1]]
      if (from === undefined || last === undefined || from > last + 1) continue
      issues.push({ from, to: last + 1, reason, offender: text.slice(index, index + offset) })
    }
    return false
  })
  return issues
}
