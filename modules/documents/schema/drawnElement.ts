import type { NodeViewRenderer } from '@tiptap/core'

/** Draws a node as this element. What is written to the element itself, as its height, is no change of the text. */
export const drawnElement =
  (name: string): NodeViewRenderer =>
  ({ HTMLAttributes }) => {
    const dom = document.createElement(name)
    for (const [attribute, value] of Object.entries(HTMLAttributes)) dom.setAttribute(attribute, String(value))
    return { dom, contentDOM: dom, ignoreMutation: ({ type }) => type === 'attributes' }
  }
