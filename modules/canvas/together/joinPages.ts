import { simpleDiffString } from 'lib0/diff'
import { applyUpdate, Doc, encodeStateAsUpdate } from 'yjs'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { differingFields, isSameValue } from './differingFields'
import { elementFrom, sharedFields } from './sharedElement'
import { readPages, writePages } from './sharedPages'

const elementsById = (pages: DesignPage[]) =>
  new Map(pages.flatMap(({ elements }) => elements.map((element) => [element.id, element])))

/** An element of before with what is alike by now in both, though it was not. */
function withAgreed(element: CanvasElement, ours: CanvasElement, theirs: CanvasElement): CanvasElement {
  const [before, own, other] = [sharedFields(element), sharedFields(ours), sharedFields(theirs)]
  if (!differingFields(own, other)) return theirs
  const isAgreed = (field: string) => isSameValue(own[field], other[field]) && !isSameValue(own[field], before[field])
  const agreed = Object.entries(own).filter(([field]) => isAgreed(field))
  return agreed.length > 0 ? elementFrom(element.id, { ...before, ...Object.fromEntries(agreed) }) : element
}

/** What both have alike was changed once, and came to both: written twice, the words of a text would stand there twice. */
function withoutAgreed(before: DesignPage[], ours: DesignPage[], theirs: DesignPage[]): DesignPage[] {
  const [own, other] = [elementsById(ours), elementsById(theirs)]
  return before.map((page) => ({
    ...page,
    elements: page.elements.map((element) => {
      const [first, second] = [own.get(element.id), other.get(element.id)]
      return first && second ? withAgreed(element, first, second) : element
    }),
  }))
}

/** Beyond this the words of both stay, as they do for people who have heard nothing of each other. */
const mostCompared = 4_000_000

/** What stands in both texts, in its order. Marks count as a whole. */
function commonText(one: string, other: string): string {
  const { index, remove, insert } = simpleDiffString(one, other)
  const parts = (text: string) => text.match(/<[^>]*>|&\w+;|[^]/gu) ?? []
  const [first, second] = [parts(one.slice(index, index + remove)), parts(insert)]
  const width = second.length + 1
  if (first.length * width > mostCompared) return one
  /** How many parts the rests of both have in common, from each place on. */
  const lengths = new Uint16Array((first.length + 1) * width)
  const at = (row: number, column: number) => lengths[row * width + column] ?? 0
  for (let row = first.length - 1; row >= 0; row--) {
    for (let column = second.length - 1; column >= 0; column--) {
      const isSame = first[row] === second[column]
      lengths[row * width + column] = isSame
        ? at(row + 1, column + 1) + 1
        : Math.max(at(row + 1, column), at(row, column + 1))
    }
  }
  let [row, column, common] = [0, 0, '']
  while (row < first.length && column < second.length) {
    if (first[row] === second[column]) {
      common += first[row]
      row++
      column++
    } else if (at(row + 1, column) >= at(row, column + 1)) row++
    else column++
  }
  return one.slice(0, index) + common + one.slice(index + remove)
}

/** A text with what two people have both written into it; after that each may have written on alone. */
const agreedText = (stored: string, ours: string, theirs: string): string =>
  theirs === stored ? stored : commonText(ours, theirs)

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
