import type { NodeViewRenderer } from '@tiptap/core'
import { DOMSerializer, type DOMOutputSpec } from '@tiptap/pm/model'

/** Contents, a table of figures and a bibliography: lines that the text writes by itself. */
export const listings = new Set(['tableOfContents', 'tableOfFigures', 'bibliography'])

/** Pages may end between the lines of a listing. Its places count from that of the node, in steps this small. */
const step = 1 / 4096
export const lineOfListing = (position: number, line: number): number => position + line * step
export const listingOfLine = (position: number): { position: number; line: number } => ({
  position: Math.floor(position),
  line: Math.round((position % 1) / step),
})

export const lineSelector = '[data-listing-line]'

type Line = { text: DOMOutputSpec | string; page?: number; level?: number; attrs?: { [name: string]: string } }
type Listing = { title: string; attrs: { [name: string]: string }; lines: Line[] }

/** A listing as it is stored and shown. */
export function listingMarkup({ title, attrs, lines }: Listing): DOMOutputSpec {
  return [
    'div',
    { ...attrs, class: 'doc-listing' },
    ...(title ? [['p', { class: 'doc-listing-title', 'data-listing-line': '' }, title]] : []),
    ...lines.map(({ text, page, level = 1, attrs: own }) => [
      'p',
      { ...own, class: 'doc-listing-entry', 'data-listing-line': '', 'data-level': String(level) },
      ['span', { class: 'doc-listing-text' }, text],
      ...(page === undefined
        ? []
        : [
            ['span', { class: 'doc-listing-leader' }],
            ['span', { class: 'doc-listing-page' }, page ? String(page) : ''],
          ]),
    ]),
  ]
}

export const titleOfListing = (element: HTMLElement): string =>
  element.querySelector('.doc-listing-title')?.textContent ?? ''

/** The lines of a stored listing without its title. */
export const entriesOfListing = <Entry>(
  element: HTMLElement,
  read: (line: HTMLElement, text: HTMLElement | null) => Entry,
): Entry[] =>
  [...element.querySelectorAll<HTMLElement>('.doc-listing-entry')].map((line) =>
    read(line, line.querySelector('.doc-listing-text')),
  )

/** Shows a listing with room above each line for the end of a page. `whenEmpty` says what will stand there. */
export const listingView =
  (whenEmpty: () => string): NodeViewRenderer =>
  ({ node }) => {
    const markup = node.type.spec.toDOM?.(node)
    if (!markup) throw new Error('A listing has no look')
    const { dom } = DOMSerializer.renderSpec(document, markup)
    if (!(dom instanceof HTMLElement)) throw new Error('A listing is an element')
    dom.contentEditable = 'false'
    if (!dom.querySelector('.doc-listing-entry'))
      dom.append(
        Object.assign(document.createElement('p'), { className: 'doc-listing-hint', textContent: whenEmpty() }),
      )
    for (const [index, line] of dom.querySelectorAll<HTMLElement>(lineSelector).entries())
      line.style.paddingTop = `var(--page-end-${index}, 0px)`
    return { dom }
  }
