import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { hasMarkup } from '~/shared/drawing/elements/text/textLines'
import { fittedHeight } from '~/shared/drawing/elements/text/fittedHeight'
import { readText } from '~/shared/drawing/elements/text/readText'
import { isBlock } from '~/shared/drawing/elements/text/textPlaces'

const listMarker = /^\s*([•●■◆➢✓★–-]|\d{1,3}[.)])\s/
/** Letters are not equally wide. */
const nearlyFull = 0.9

/** How a line begins that stands by itself, such as the date or the place on a poster. */
const ownBeginning = /^\P{L}*(?:\p{Lu}|\p{N})/u

/** Where the paragraphs of a text begin whose lines were broken by hand: a line goes on where its first word had no room before. */
function paragraphStarts(lines: string[]): number[] {
  const longest = Math.max(...lines.map((line) => line.trim().length))
  const goesOn = (line: string, index: number) => {
    const before = lines[index - 1]?.trim()
    const [first = ''] = line.trim().split(/\s/, 1)
    return !!before && !!first && !listMarker.test(line) && before.length + 1 + first.length > longest * nearlyFull
  }
  const isProse = lines.some((line, index) => goesOn(line, index) && !ownBeginning.test(line))
  return lines.flatMap((line, index) => (isProse && goesOn(line, index) ? [] : index))
}

type Joined = {
  patch: ElementPatch
  /** The first line of each paragraph. */
  starts: number[]
}

/** Puts the lines of each paragraph together; nothing where each line is one. */
export function joinLines(element: CanvasElement): Joined | undefined {
  const { richText, text = '' } = element
  if (!hasMarkup(richText)) {
    const lines = text.split('\n')
    const starts = paragraphStarts(lines)
    if (starts.length === lines.length) return undefined
    const paragraphs = starts.map((start, index) => lines.slice(start, starts[index + 1]).join(' '))
    return { patch: { text: paragraphs.join('\n'), richText: undefined, content: undefined }, starts }
  }
  // In a document of its own nothing in the markup acts.
  const { body: root } = new DOMParser().parseFromString(richText, 'text/html')
  const lines = Array.from(root.children).filter(isBlock)
  const isApart = ({ style }: HTMLElement) => Number.parseFloat(style.marginTop) > 0
  const known = new Set(paragraphStarts(lines.map((line) => line.textContent ?? '')))
  const starts = lines.flatMap((line, index) => (known.has(index) || isApart(line) ? index : []))
  if (starts.length === lines.length) return undefined
  let paragraph: HTMLElement | undefined
  for (const [index, line] of lines.entries()) {
    if (starts.includes(index) || !paragraph) paragraph = line
    else {
      paragraph.append(' ', ...line.childNodes)
      line.remove()
    }
  }
  return { patch: readText(root, element), starts }
}

/** A text whose lines never wrapped, in a box of another width. It is as high as its lines are there. */
export function wrappedAt(element: CanvasElement, width: number): ElementPatch {
  const patch: ElementPatch = { ...joinLines(element)?.patch, noWrap: false, autoHeight: undefined }
  const height = fittedHeight({ ...element, ...patch, width }, undefined)
  return height === undefined ? patch : { ...patch, height }
}
