import { applyUpdate, Doc, encodeStateAsUpdate } from 'yjs'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { differingFields, sharedFields } from './sharedElement'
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
