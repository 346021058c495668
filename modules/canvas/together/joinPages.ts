import { simpleDiffString } from 'lib0/diff'
import { applyUpdate, Doc, encodeStateAsUpdate } from 'yjs'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { differingFields, elementFrom, sharedFields } from './sharedElement'
import { readPages, writePages } from './sharedPages'

const elementsById = (pages: DesignPage[]) =>
  new Map(pages.flatMap(({ elements }) => elements.map((element) => [element.id, element])))

/** What both have alike was changed once, and came to both: written twice, the words of a text would stand there twice. */
function withoutAgreed(before: DesignPage[], ours: DesignPage[], theirs: DesignPage[]): DesignPage[] {
  const [own, other] = [elementsById(ours), elementsById(theirs)]
  return before.map((page) => ({
    ...page,
    elements: page.elements.map((element) => {
      const [first, second] = [own.get(element.id), other.get(element.id)]
      return first && second && !differingFields(sharedFields(first), sharedFields(second)) ? second : element
    }),
  }))
}

/** A text with what two people have both written into it; after that each may have written on alone. */
function agreedText(before: string, ours: string, theirs: string): string {
  const [own, other] = [simpleDiffString(before, ours), simpleDiffString(before, theirs)]
  if (own.index !== other.index || own.remove !== other.remove) return before
  const { index, remove } = simpleDiffString(own.insert, other.insert)
  const agreed = own.insert.slice(0, index) + own.insert.slice(index + remove)
  return before.slice(0, own.index) + agreed + before.slice(own.index + own.remove)
}

function markupIn(element: CanvasElement): string {
  const { richText } = sharedFields(element)
  return typeof richText === 'string' ? richText : ''
}

/**
 * What two people who had written together until a moment ago both bring along, on top of what is stored: it is to stand there
 * once, however far each has written on.
 */
export function agreedPages(stored: DesignPage[], ours: DesignPage[], theirs: DesignPage[]): DesignPage[] {
  const [former, own, other] = [elementsById(stored), elementsById(ours), elementsById(theirs)]
  const isNewToBoth = ({ id }: { id: string }) => !former.has(id) && own.has(id)
  const withAgreedText = (element: CanvasElement): CanvasElement => {
    const [first, second] = [own.get(element.id), other.get(element.id)]
    if (element.type !== 'text' || !first || !second) return element
    const start = former.has(element.id) ? markupIn(element) : ''
    const richText = agreedText(start, markupIn(first), markupIn(second))
    return elementFrom(element.id, { ...sharedFields(element), richText })
  }
  const added = theirs.filter(({ id }) => ours.some((page) => page.id === id) && !stored.some((page) => page.id === id))
  return [...stored, ...added.map((page) => ({ ...page, elements: [] }))].map((page) => {
    const now = theirs.find(({ id }) => id === page.id)?.elements ?? []
    return { ...page, elements: [...page.elements, ...now.filter(isNewToBoth)].map(withAgreedText) }
  })
}

/**
 * What two people have made of the same pages, neither of them hearing of the other. Where both changed the same, ours stays; in a
 * text the words of both do.
 */
export function joinPages(before: DesignPage[], ours: DesignPage[], theirs: DesignPage[]): DesignPage[] {
  const first = withoutAgreed(before, ours, theirs)
  const changedBy = (clientId: number, after: DesignPage[]) => {
    const ydoc = new Doc()
    ydoc.clientID = 0
    ydoc.transact(() => writePages(ydoc, [], first))
    ydoc.clientID = clientId
    ydoc.transact(() => writePages(ydoc, first, after))
    return ydoc
  }
  const joined = changedBy(2, ours)
  applyUpdate(joined, encodeStateAsUpdate(changedBy(1, theirs)))
  return readPages(joined, theirs)
}
