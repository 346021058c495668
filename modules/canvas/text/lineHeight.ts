import { spareWidth } from '~/shared/drawing/elements/text/spareWidth'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { ParagraphIndent } from '~/shared/drawing/page/textFields'
import { isBlock } from '~/shared/drawing/elements/text/textPlaces'
import { joinLines } from './joinLines'

const usual = 1.2
const stored = (value: number) => Math.round(value * 1000) / 1000

type Paragraph = { node: HTMLElement; pitch: number; space?: number }

/** The paragraphs of a text, each with the distance of its lines and the space above it, in pixels. */
function paragraphsOf(root: ParentNode, fontSize: number): Paragraph[] {
  return Array.from(root.children)
    .filter(isBlock)
    .map((node) => {
      const { lineHeight, marginTop } = node.style
      const number = Number.parseFloat(lineHeight)
      const pitch = lineHeight.endsWith('px') ? number : (number || usual) * fontSize
      return { node, pitch, space: marginTop ? Number.parseFloat(marginTop) : undefined }
    })
}

function opened(richText: string): HTMLTemplateElement {
  const template = document.createElement('template')
  template.innerHTML = richText
  return template
}

/** The distance from line to line that most paragraphs show, with the space between them. */
export function dominantParagraphSpacing(richText: string | undefined, fontSize: number): number | undefined {
  const paragraphs = paragraphsOf(opened(richText ?? '').content, fontSize)
  const [only] = paragraphs
  if (paragraphs.length < 2) return only && Math.round(only.pitch)
  const counts = new Map<number, number>()
  for (const { pitch, space } of paragraphs) {
    const distance = space !== undefined ? pitch + space : pitch > fontSize + 0.5 ? pitch : undefined
    if (distance !== undefined) counts.set(distance, (counts.get(distance) ?? 0) + 1)
  }
  const [most] = [...counts].sort(([first, often], [second, oftener]) => oftener - often || first - second)
  return most && Math.round(most[0])
}

type Spaced = { richText: string; paragraphIndents: ParagraphIndent[]; lineHeight: number }

/** A text with space between its paragraphs keeps their proportion when its lines move apart. */
export function lineHeightWithSpacing(
  richText: string | undefined,
  indents: ParagraphIndent[] = [],
  pixels: number,
  fontSize: number,
): Spaced | undefined {
  const template = opened(richText ?? '')
  const paragraphs = paragraphsOf(template.content, fontSize)
  const before = dominantParagraphSpacing(richText, fontSize)
  if (before === undefined || !paragraphs.slice(1).some(({ space }) => space)) return undefined
  const paragraphIndents = paragraphs.map(({ node, pitch, space }, index): ParagraphIndent => {
    const indent = indents[index] ?? {}
    if (index === 0 || space === undefined) return indent
    const { spaceBefore: _before, ...others } = indent
    const next = stored(Math.max(fontSize / 2 - pitch, space + pixels - before))
    node.style.marginTop = `${next}px`
    return next === 0 ? others : { ...others, spaceBefore: next }
  })
  return { richText: template.innerHTML, paragraphIndents, lineHeight: stored(pixels / fontSize) }
}

/** The line height as people see it. */
export function lineHeightInPixels({ lineHeight = usual, fontSize = 16 }: CanvasElement): number {
  return Math.round((lineHeight > 10 ? lineHeight / 100 : lineHeight) * fontSize)
}

/** The same for each paragraph that has lines of its own height. */
export function pitchesOf(element: CanvasElement): number[] {
  const { richText, fontSize = 16 } = element
  const all = lineHeightInPixels(element)
  if (!richText?.includes('line-height')) return [all]
  const paragraphs = paragraphsOf(opened(richText).content, fontSize)
  return [...new Set(paragraphs.map(({ node, pitch }) => (node.style.lineHeight ? Math.round(pitch) : all)))]
}

/** Another distance between the lines of a text, whatever its paragraphs had of their own. */
export function lineHeightLook(element: CanvasElement, pixels: number): ElementPatch {
  const { richText, paragraphIndents, fontSize = 16 } = element
  const spaced = pixels > 0 ? lineHeightWithSpacing(richText, paragraphIndents, pixels, fontSize) : undefined
  if (spaced) return spaced
  const lineHeight = pixels > 0 ? stored(pixels / fontSize) : 0
  if (!richText?.includes('line-height')) return { lineHeight }
  const template = opened(richText)
  for (const { node } of paragraphsOf(template.content, fontSize)) {
    if (node.style.lineHeight && pixels > 0) node.style.lineHeight = `${pixels}px`
  }
  return { lineHeight, richText: template.innerHTML }
}

/** The space between paragraphs becomes part of their lines, so that a wrapped line keeps its distance, too. */
export function spreadParagraphGapsIntoLineHeight(richText: string, fontSize: number): string | undefined {
  const template = opened(richText)
  const paragraphs = paragraphsOf(template.content, fontSize)
  const gaps = paragraphs.slice(1).flatMap(({ space }) => (space && space > 0 ? [space] : []))
  const usualGap = gaps.toSorted((first, second) => first - second)[Math.floor(gaps.length / 2)]
  if (usualGap === undefined) return undefined
  for (const [index, { node, pitch, space = 0 }] of paragraphs.entries()) {
    const above = stored(index === 0 ? -usualGap / 2 : space - usualGap)
    node.style.lineHeight = `${Math.round(pitch + usualGap)}px`
    node.style.marginTop = above === 0 ? '' : `${above}px`
  }
  return template.innerHTML
}

/** An imported text that never wrapped, as one that does. It stays where it is seen. */
export function normalizeNoWrapText(element: CanvasElement): ElementPatch | undefined {
  const { type, noWrap, richText, fontSize = 16, width, x, textAlign, paragraphIndents: indents } = element
  if (type !== 'text' || !noWrap) return undefined
  const joined = joinLines(element)
  const spread = !joined && richText && spreadParagraphGapsIntoLineHeight(richText, fontSize)
  const inset = spareWidth(fontSize)
  const isWide = width !== undefined && width > inset
  const shift = textAlign === 'right' ? inset : textAlign === 'center' ? inset / 2 : 0
  return {
    noWrap: false,
    ...joined?.patch,
    ...(joined && indents && { paragraphIndents: joined.starts.map((start) => indents[start] ?? {}) }),
    ...(spread && { richText: spread }),
    ...(isWide && { width: width - inset }),
    ...(isWide && x !== undefined && { x: x + shift }),
  }
}
