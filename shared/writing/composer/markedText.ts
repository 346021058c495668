import { getHTMLFromFragment, type Editor } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'

export type MarkedText = {
  html: string
  /** Puts another text in its place, or below it where somebody has written there meanwhile. */
  replace: (html: string) => void
  forget: () => void
}

/** A single paragraph within a line goes on with that line. */
function withinLine(html: string): string {
  const { children } = new DOMParser().parseFromString(html, 'text/html').body
  return children.length === 1 && children[0]?.tagName === 'P' ? children[0].innerHTML : html
}

/** What is marked in a text, wherever it moves while the person writes on; nothing where only the caret stands. */
export function markedText(editor: Editor): MarkedText | undefined {
  const { selection } = editor.state
  if (selection.empty) return undefined
  let { from, to } = selection
  const read = () => getHTMLFromFragment(editor.state.doc.slice(from, to).content, editor.schema)
  const isOneLine = selection.$from.sameParent(selection.$to)
  const html = read()
  const follow = ({ transaction }: { transaction: Transaction }) => {
    from = transaction.mapping.map(from, 1)
    to = Math.max(from, transaction.mapping.map(to, -1))
  }
  editor.on('transaction', follow)
  const forget = () => void editor.off('transaction', follow)
  return {
    html,
    forget,
    replace(next) {
      const isUntouched = read() === html
      const place = isUntouched ? { from, to } : to
      forget()
      editor
        .chain()
        .focus()
        .insertContentAt(place, isOneLine ? withinLine(next) : next)
        .run()
    },
  }
}
