import { textBoxStyle } from './TextDrawing'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { measureText } from './measureText'
import { readText } from './readText'
import { normalizeStyleSpans } from './styleSpans'
import { blockLines, showText } from './textLinesField'

/** The markup of each paragraph. */
export type Blocks = string[]
/** A piece of a story; its first paragraph may continue the one before the piece. */
export type Piece = { blocks: Blocks; continues: boolean }

function rootOf(markup: string): HTMLElement {
  const root = document.createElement('div')
  root.innerHTML = markup
  return root
}
const blocksIn = (root: HTMLElement): Blocks => blockLines(root).map((line) => line.outerHTML)

const known = new WeakMap<CanvasElement, Blocks>()

/** The paragraphs that a box shows. */
export function blocksOf(element: CanvasElement): Blocks {
  const kept = known.get(element)
  if (kept) return kept
  const root = document.createElement('div')
  showText(root, element)
  const blocks = element.text ? blocksIn(root) : []
  known.set(element, blocks)
  return blocks
}

/** Whether two forms of a text show the same words in the same look. */
export const sameWords = (first: CanvasElement, second: CanvasElement): boolean =>
  blocksOf(first).join('') === blocksOf(second).join('')

/** What no box of a thread has room for. */
export const restOf = ({ textThreadRest: rest }: CanvasElement): Piece =>
  rest
    ? { blocks: blocksIn(rootOf(cleanHtml(rest.markup))), continues: rest.continues }
    : { blocks: [], continues: false }

/** A box with these paragraphs for its text. */
export function textOfBlocks(element: CanvasElement, blocks: Blocks): ElementPatch {
  return blocks.length ? readText(rootOf(blocks.join('')), element) : { text: '', content: [], richText: undefined }
}

/** Puts together what was cut, down to the bold words and the link through which the cut went. */
function mend(first: Element, second: Element): void {
  const [left, right] = [first.lastChild, second.firstChild]
  first.append(...second.childNodes)
  if (left instanceof Element && right instanceof Element && left.cloneNode().isEqualNode(right.cloneNode())) {
    mend(left, right)
    right.remove()
  }
  first.normalize()
}

/** Two pieces one after the other. A paragraph that was cut between them is whole again. */
export function joinPieces(first: Blocks, { blocks: [next, ...others], continues }: Piece): Blocks {
  const last = first.at(-1)
  if (next === undefined) return first
  if (!continues || last === undefined) return [...first, next, ...others]
  const [start, end] = [rootOf(last), rootOf(next)]
  if (start.firstElementChild && end.firstElementChild) mend(start.firstElementChild, end.firstElementChild)
  return [...first.slice(0, -1), start.innerHTML, ...others]
}

export type Room = { fits: (markup: string) => boolean; close: () => void }

const unitless = new Set(['lineHeight', 'fontWeight'])

/** Lays text out where nobody sees it, in a box like that of the element. */
export function measuringBox(element: CanvasElement): Room {
  const { width = 0, height = 0, listType } = element
  const box = document.createElement('div')
  for (const [name, value] of Object.entries(textBoxStyle(element))) {
    if (value === undefined || value === null) continue
    Object.assign(box.style, {
      [name]: typeof value === 'number' && !unitless.has(name) ? `${value}px` : String(value),
    })
  }
  Object.assign(box.style, { position: 'fixed', top: 0, left: 0, visibility: 'hidden', width: `${width}px` })
  box.dir = 'ltr'
  box.inert = true
  if (!box.style.textAlign) box.style.textAlign = 'left'
  document.body.append(box)
  return {
    fits(markup) {
      // The signs of a list take room of their own.
      if (listType) return measureText({ ...element, ...readText(rootOf(markup), element) }) <= height + 1
      box.innerHTML = markup
      return box.offsetHeight <= height + 1
    },
    close: () => box.remove(),
  }
}

/** The largest number up to a limit for which something holds that holds for all smaller ones. */
function largest(limit: number, holds: (count: number) => boolean): number {
  // Most boxes show a small part of their story: what lies far behind is never laid out.
  let high = 1
  while (high < limit && holds(high)) high *= 2
  let low = Math.floor(high / 2)
  high = Math.min(high, limit)
  while (low < high) {
    const middle = Math.ceil((low + high) / 2)
    if (holds(middle)) low = middle
    else high = middle - 1
  }
  return low
}

/** A paragraph in two, at a place of its text. Both keep what is inside: bold words, colours and links. */
function cutAt(block: string, offset: number): { head: string; tail: string } | undefined {
  const whole = rootOf(block).firstElementChild
  if (!whole) return undefined
  const walker = document.createTreeWalker(whole, NodeFilter.SHOW_TEXT)
  let rest = offset
  while (walker.nextNode()) {
    const { currentNode: node } = walker
    const { length } = node.textContent ?? ''
    if (rest <= length) {
      const range = document.createRange()
      range.selectNodeContents(whole)
      range.setStart(node, rest)
      const tail = whole.cloneNode() as HTMLElement
      tail.append(range.extractContents())
      // It is one point of a list, however many boxes show it.
      delete tail.dataset.list
      for (const half of [whole, tail]) normalizeStyleSpans(half)
      return { head: whole.outerHTML, tail: tail.outerHTML }
    }
    rest -= length
  }
  return undefined
}

/** As many words of a paragraph as have room after what is in a box already, and the others. */
export function splitBlockAtWords(room: Room, before: string, block: string) {
  const text = rootOf(block).textContent ?? ''
  // Spaces stay with the word before them, so that both pieces together are the paragraph.
  const ends = Array.from(text.matchAll(/\S+\s*/g), (word) => word.index + word[0].length)
  const cut = (count: number) => cutAt(block, ends[count - 1] ?? 0)
  const count = largest(ends.length - 1, (words) => {
    const pieces = cut(words)
    return !!pieces && room.fits(before + pieces.head)
  })
  return count > 0 ? cut(count) : undefined
}

/** What a box shows of a story, and what is left for the next one. */
export function fitBlocksInFrame(room: Room, blocks: Blocks): { shown: Blocks; left: Piece } {
  const count = largest(blocks.length, (first) => room.fits(blocks.slice(0, first).join('')))
  const [shown, [next, ...others]] = [blocks.slice(0, count), blocks.slice(count)]
  if (next === undefined) return { shown, left: { blocks: [], continues: false } }
  const cut = splitBlockAtWords(room, shown.join(''), next)
  return cut
    ? { shown: [...shown, cut.head], left: { blocks: [cut.tail, ...others], continues: true } }
    : { shown, left: { blocks: [next, ...others], continues: false } }
}

const isSameList = (first: Blocks, second: Blocks) =>
  first.length === second.length && first.every((block, index) => block === second[index])
const isSamePiece = (first: Piece, second: Piece) =>
  first.continues === second.continues && isSameList(first.blocks, second.blocks)

/** The last box of a thread as it is written in: with the words for which it has no room. */
export function withRest(element: CanvasElement): CanvasElement {
  if (!element.textThreadRest) return element
  return { ...element, ...textOfBlocks(element, contentOf(element).blocks) }
}

/** All that a box holds, also what it had no room for while it was the last one. */
export function contentOf(element: CanvasElement): Piece {
  const [blocks, rest] = [blocksOf(element), restOf(element)]
  return blocks.length ? { blocks: joinPieces(blocks, rest), continues: !!element.textThreadContinues } : rest
}

/**
 * Lets a story run through its boxes, from the first that changed. It ends with the first box behind the last changed one
 * that is left as it was: all others are, too. What the last one has no room for is kept beside its text.
 */
export function threadTextAcrossFrames(frames: CanvasElement[], first: number, last: number): CanvasElement[] {
  /** What stands behind each box now. */
  const behind: Piece[] = []
  let piece: Piece = { blocks: [], continues: false }
  for (let index = frames.length - 1; index >= first; index -= 1) {
    behind[index] = piece
    const frame = frames[index]
    const own = frame && contentOf(frame)
    if (own?.blocks.length) piece = { ...own, blocks: joinPieces(own.blocks, piece) }
  }
  let waiting = piece
  const next = [...frames]
  for (let index = first; index < frames.length; index += 1) {
    const frame = frames[index]
    if (!frame) continue
    const room = measuringBox(frame)
    const { shown, left } = fitBlocksInFrame(room, waiting.blocks)
    room.close()
    // Where not a word has room, the paragraph is no more cut than before.
    if (!shown.length) left.continues = waiting.continues
    const isLast = index === frames.length - 1
    const rest = isLast && left.blocks.length ? { markup: left.blocks.join(''), continues: left.continues } : undefined
    const isSame = isSameList(shown, blocksOf(frame)) && !!frame.textThreadContinues === waiting.continues
    if (!isSame || frame.textThreadRest?.markup !== rest?.markup) {
      const { textThreadContinues: _continues, textThreadRest: _rest, ...others } = frame
      next[index] = {
        ...others,
        ...(isSame ? {} : textOfBlocks(frame, shown)),
        ...(waiting.continues && { textThreadContinues: true }),
        ...(rest && { textThreadRest: rest }),
      }
    }
    waiting = left
    const after = behind[index]
    if (index >= last && !frame.textThreadRest && after && isSamePiece(left, after)) break
  }
  return next
}
