/** What is being typed after a sign such as "@", up to the caret. */
export type TypedSign = { sign: string; query: string }

/** A sign begins a suggestion at the start of the text and after a space, a bracket or a quotation mark: not within "a@b". */
export function findTypedSign(textBefore: string, signs: string[]): TypedSign | undefined {
  const found = signs.flatMap((sign) => {
    const at = textBefore.lastIndexOf(sign)
    const query = textBefore.slice(at + sign.length)
    const isBegun = at === 0 || /[\s([{"'“”„‘’«»\uFFFC]/u.test(textBefore.charAt(at - 1))
    return at >= 0 && isBegun && !/\s/.test(query) ? { sign, query } : []
  })
  return found.toSorted((one, other) => one.query.length - other.query.length)[0]
}

/** The text between the start of its paragraph and the caret, in any field in which text is written. */
export function textBeforeCaret(field: HTMLElement): string | undefined {
  const selection = field.ownerDocument.getSelection()
  const node = selection?.anchorNode
  if (!selection?.isCollapsed || !node || !field.contains(node)) return undefined
  const element = node instanceof Element ? node : node.parentElement
  if (element?.closest('[data-mention]')) return undefined
  const before = field.ownerDocument.createRange()
  before.selectNodeContents(element?.closest('p, li, h1, h2, h3, h4, h5, h6, blockquote, td, th, div') ?? field)
  before.setEnd(node, selection.anchorOffset)
  return before.toString()
}
