/*
 * Pours the text of linked boxes anew after one of them changes. changedTexts pairs the old and
 * new state of linked elements, and flowThreads takes each affected thread by itself: it gathers
 * the boxes from all pages in order, has handOver give the words of boxes that left to a
 * neighbour, and threads the range between the first and the last touched place. Handing over
 * comes first, since it changes the boxes that threading reads.
 */
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import {
  blocksOf,
  contentOf,
  joinPieces,
  restOf,
  textOfBlocks,
  threadTextAcrossFrames,
} from '~/shared/drawing/elements/text/story'
import { replacedElements } from './replacedElements'

const words = ['text', 'richText', 'content'] as const
/**
 * Beside the words, a change to one of these starts a new flow. Position and colour are absent, so
 * a box that is merely moved or painted leaves its thread alone.
 */
const looks = [
  ...(['width', 'height', 'textThreadId', 'textThreadOrder', 'fontFamily', 'fontSize', 'fontWeight'] as const),
  ...(['fontStyle', 'lineHeight', 'letterSpacing', 'wordSpacing', 'textBoxPadding', 'textTransform'] as const),
  ...(['fontStretch', 'fontVariantCaps', 'paragraphIndents', 'listType', 'bulletStyle', 'orderedStyle'] as const),
  ...(['lineBullets', 'lineListTypes', 'lineIndentLevels', 'listIndent', 'listGap'] as const),
]

type Pair = [before: CanvasElement | undefined, after: CanvasElement | undefined]

function changedTexts(before: DesignPage[], after: DesignPage[]): Pair[] {
  const pages = new Map(after.map((page) => [page.id, page]))
  const isLinked = (pair: Pair) => pair.some((element) => element?.textThreadId)
  const pairs = before.flatMap((old): Pair[] => {
    const next = pages.get(old.id)
    pages.delete(old.id)
    if (next?.elements === old.elements) return []
    const replaced = next && replacedElements(old.elements, next.elements)
    if (replaced) return replaced.filter(isLinked)
    // For a deleted page this map is empty, so each of its elements is paired with undefined, as
    // one that is gone.
    const left = new Map(next?.elements.map((element) => [element.id, element]))
    const changed = old.elements.flatMap((element): Pair[] => {
      const now = left.get(element.id)
      left.delete(element.id)
      return now === element ? [] : [[element, now]]
    })
    return [...changed, ...Array.from(left.values(), (element): Pair => [undefined, element])].filter(isLinked)
  })
  const added = Array.from(pages.values(), ({ elements }) => elements.map((element): Pair => [undefined, element]))
  return [...pairs, ...added.flat().filter(isLinked)]
}

const differs = ([before, after]: Pair, fields: readonly (keyof CanvasElement)[]) =>
  fields.some((field) => before?.[field] !== after?.[field])

/**
 * Sorts into a new array, which handOver may write to without touching a page. A missing order
 * counts as 0.
 */
export const inThreadOrder = (frames: CanvasElement[]): CanvasElement[] =>
  frames.toSorted((first, second) => (first.textThreadOrder ?? 0) - (second.textThreadOrder ?? 0))

/** The words of a deleted box go to the one after it, or wait behind the last one. */
function handOver(frames: CanvasElement[], gone: CanvasElement): number {
  // With orders 1, 3 and 4 left, a box of order 2 hands over to place 1; one of order 5 finds none
  // after it and falls back to the last, place 2. Without boxes the place is -1, which flowThreads
  // drops.
  const next = frames.findIndex(({ textThreadOrder = 0 }) => textThreadOrder > (gone.textThreadOrder ?? 0))
  const place = next === -1 ? frames.length - 1 : next
  const heir = frames[place]
  const { blocks: words, continues } = contentOf(gone)
  if (!heir || !words.length) return place
  if (next === -1) {
    const markup = joinPieces(words, restOf(heir)).join('')
    frames[place] = { ...heir, textThreadRest: { markup, continues } }
  } else {
    const blocks = joinPieces(words, { blocks: blocksOf(heir), continues: !!heir.textThreadContinues })
    frames[place] = { ...heir, ...textOfBlocks(heir, blocks), textThreadContinues: continues || undefined }
  }
  return place
}

/** Lets texts run on through linked boxes after a change to one of them, on whatever page they lie. */
export function flowThreads(before: DesignPage[], after: DesignPage[]): DesignPage[] {
  const pairs = changedTexts(before, after).filter((pair) => differs(pair, [...words, ...looks]))
  if (!pairs.length) return after
  const flowed = new Map<string, CanvasElement>()
  // Both sides of a pair count, so a box that changes threads sets off the one it left and the one
  // it joined.
  for (const threadId of new Set(pairs.flatMap((pair) => pair.flatMap((element) => element?.textThreadId ?? [])))) {
    const frames = inThreadOrder(
      after.flatMap(({ elements }) => elements.filter((element) => element.textThreadId === threadId)),
    )
    const own = pairs.filter((pair) => pair.some((element) => element?.textThreadId === threadId))
    const places = own.flatMap(([, now]) => (now ? frames.findIndex(({ id }) => id === now.id) : []))
    const gone = own.flatMap(([old, now]) => (old && now?.textThreadId !== threadId ? old : []))
    // A step that is done again brings the words that went on with it.
    const isHandedOver = own.some((pair) => pair[0] && pair[1]?.textThreadId === threadId && differs(pair, words))
    // From the last to the first, because words go in front of what the heir holds: if 2 and 3
    // leave, 3 is joined before 4 and then 2 before both, which keeps the order 2, 3, 4.
    if (!isHandedOver) for (const element of inThreadOrder(gone).toReversed()) places.push(handOver(frames, element))
    // A box that is no longer the last one passes on what it had no room for.
    places.push(frames.findIndex(({ textThreadRest }, place) => textThreadRest && place < frames.length - 1))
    const found = places.filter((place) => place >= 0)
    if (!found.length) continue
    for (const frame of threadTextAcrossFrames(frames, Math.min(...found), Math.max(...found)))
      flowed.set(frame.id, frame)
  }
  if (!flowed.size) return after
  return after.map((page) => {
    const elements = page.elements.map((element) => flowed.get(element.id) ?? element)
    // A page without a replaced element stays the same object, so comparisons by identity, as in
    // changedTexts, still see it as unchanged.
    return elements.some((element, index) => element !== page.elements[index]) ? { ...page, elements } : page
  })
}
