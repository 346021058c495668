import { listMarkers } from './listMarkers'
import { isListedFromRight, listStyleOf } from './listRowStyles'
import { runsToHtml } from './runsToHtml'
import { hasMarkup, textLines } from './textLines'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { ListType, TextRun } from '~/shared/drawing/page/textFields'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { tagsToSpans } from './styleSpans'
import { isBlock } from './textPlaces'

/** The lines of a written text. In a list each is a block that says what it is: `data-list` and `data-level`. */
export const linesIn = (root: HTMLElement): HTMLElement[] => Array.from(root.children).filter(isBlock)

const typeOf = ({ dataset }: HTMLElement): ListType | undefined =>
  dataset.list === 'bullet' || dataset.list === 'ordered' ? dataset.list : undefined

export const hasList = (root: HTMLElement): boolean => linesIn(root).some(typeOf)

/** Makes every line a block of its own. */
export function blockLines(root: HTMLElement): HTMLElement[] {
  let open: HTMLElement | undefined
  for (const node of Array.from(root.childNodes)) {
    if (isBlock(node)) {
      open = undefined
      continue
    }
    if (!open) {
      open = document.createElement('div')
      node.before(open)
    }
    open.append(node)
    if (node instanceof HTMLBRElement) open = undefined
  }
  if (!root.hasChildNodes()) root.append(document.createElement('div'))
  const lines = linesIn(root)
  for (const line of lines) if (!line.hasChildNodes()) line.append(document.createElement('br'))
  return lines
}

/** What the lines say of the list, as the element keeps it. */
export function listFieldsOf(root: HTMLElement): ElementPatch {
  const lines = linesIn(root)
  const types = lines.map(typeOf)
  const listType = types.find(Boolean)
  if (!listType)
    return { listType: undefined, lineBullets: undefined, lineListTypes: undefined, lineIndentLevels: undefined }
  return {
    listType,
    lineBullets: types.map(Boolean),
    lineListTypes: types.map((type) => type ?? listType),
    lineIndentLevels: lines.map(({ dataset }) => Number(dataset.level ?? 0)),
  }
}

const measure = (text: string, font: string) => {
  const context = document.createElement('canvas').getContext('2d')
  if (!context) return 0
  context.font = font
  return context.measureText(text).width
}

/** Draws the signs before the lines, where they stand when nobody writes. */
export function markLines(root: HTMLElement, element: CanvasElement): void {
  const lines = linesIn(root)
  const isList = lines.some(typeOf)
  const markers = isList ? listMarkers({ ...element, ...listFieldsOf(root) }, lines.length) : []
  const { indent, gap } = listStyleOf(element)
  const { font } = getComputedStyle(root)
  const isFromRight = isListedFromRight(element, root.textContent ?? '')
  for (const [index, line] of lines.entries()) {
    const { marker, indentLevel = 0 } = markers[index] ?? {}
    if (marker) line.dataset.marker = marker
    else delete line.dataset.marker
    if (!isList) continue
    line.style.direction = isFromRight ? 'rtl' : ''
    line.style.setProperty('--level', `${indent * indentLevel}px`)
    line.style.setProperty('--inset', `${indent * indentLevel + (marker ? measure(marker, font) + gap : 0)}px`)
  }
}

/** A run with only what sets it apart from the text as a whole. */
function withoutUsual(run: TextRun, element: CanvasElement): TextRun {
  const usual: Record<string, unknown> = element
  const own = Object.entries(run).filter(([field, value]) => usual[field] !== value)
  return { ...Object.fromEntries(own), text: run.text }
}

/** A text in one form, whichever its element has. */
export function markupOfText(element: CanvasElement): string {
  const { richText, text, content } = element
  if (hasMarkup(richText)) return richText
  // Imported texts may have nothing but runs.
  if (Array.isArray(content) && content.length) return runsToHtml(content.map((run) => withoutUsual(run, element)))
  return escapeMarkup(richText ?? text ?? (typeof content === 'string' ? content : ''))
}

/** Puts a text into the field in which it is written. */
export function showText(root: HTMLElement, element: CanvasElement): void {
  const { listType, lineBullets, lineListTypes, lineIndentLevels } = element
  if (listType) {
    root.replaceChildren(
      ...textLines(element).map((markup, index) => {
        const line = document.createElement('div')
        line.innerHTML = markup || '<br>'
        if (lineBullets?.[index] !== false) line.dataset.list = lineListTypes?.[index] ?? listType
        line.dataset.level = String(lineIndentLevels?.[index] ?? 0)
        return line
      }),
    )
  } else root.innerHTML = cleanHtml(markupOfText(element))
  tagsToSpans(root)
  // The lines of a justified text are told apart, as when nobody writes.
  if (element.textAlign === 'justify') blockLines(root)
  markLines(root, element)
}

/** Turns a text into a list. Its words keep their look. */
export function applyAutoList(element: CanvasElement, listType: ListType): ElementPatch {
  const lines = textLines(element)
  return {
    listType,
    bulletStyle: listType === 'bullet' ? 'disc' : undefined,
    orderedStyle: listType === 'ordered' ? 'decimal' : undefined,
    lineBullets: lines.map(() => true),
    lineListTypes: lines.map(() => listType),
    lineIndentLevels: lines.map(() => 0),
  }
}
