type Mark = { from: number; to: number; kind: string; link?: string }
export type MarkedText = { text?: string; marks?: Mark[] }

/** Puts a name in the place of every mention of a page. The formatting around it stays where it was. */
export function renameMentions<Content extends MarkedText>(content: Content, pageId: string, name: string): Content {
  let { text = '', marks = [] } = content
  const mentions = marks.filter(({ kind, link }) => kind === 'page' && link === pageId)
  for (const { from, to } of mentions.toSorted((a, b) => b.from - a.from)) {
    const end = from + name.length
    const carry = (at: number) => (at >= to ? at + end - to : Math.min(at, end))
    text = text.slice(0, from) + name + text.slice(to)
    marks = marks.map((mark) => ({ ...mark, from: carry(mark.from), to: carry(mark.to) }))
  }
  return mentions.length > 0 ? { ...content, text, marks } : content
}
