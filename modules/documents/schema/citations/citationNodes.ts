import { Node } from '@tiptap/core'
import {
  entriesOfListing,
  listingMarkup,
  listingView,
  titleOfListing,
} from '~/modules/documents/schema/references/listing'
import { translations } from '~/packages/core/translations'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import type { BibliographyEntry } from './bibliography'
import { isNumbered } from './sources'

const texts = { pages: 'data-pages', prefix: 'data-prefix', suffix: 'data-suffix' }
const switches = {
  suppressAuthor: 'data-suppressauthor',
  suppressYear: 'data-suppressyear',
  suppressTitle: 'data-suppresstitle',
}

/** Where the text names one of its sources. */
const Citation = Node.create({
  name: 'citation',
  group: 'inline',
  inline: true,
  atom: true,
  addAttributes: () => ({
    tag: {
      default: '',
      parseHTML: (element: HTMLElement) => element.dataset.tag ?? '',
      renderHTML: ({ tag }: Record<string, unknown>) => ({ 'data-tag': tag }),
    },
    label: { default: '', parseHTML: (element: HTMLElement) => element.textContent, renderHTML: () => ({}) },
    ...Object.fromEntries(
      Object.entries(texts).map(([name, stored]) => [
        name,
        {
          default: '',
          parseHTML: (element: HTMLElement) => element.getAttribute(stored) ?? '',
          renderHTML: ({ [name]: value }: Record<string, unknown>) => (value ? { [stored]: value } : {}),
        },
      ]),
    ),
    ...Object.fromEntries(
      Object.entries(switches).map(([name, stored]) => [
        name,
        {
          default: false,
          parseHTML: (element: HTMLElement) => element.hasAttribute(stored),
          renderHTML: ({ [name]: value }: Record<string, unknown>) => (value ? { [stored]: 'true' } : {}),
        },
      ]),
    ),
  }),
  parseHTML: () => [{ tag: 'span[data-type="citation"]', priority: 60 }],
  renderHTML: ({ node, HTMLAttributes }) => [
    'span',
    { ...HTMLAttributes, class: 'doc-citation', 'data-type': 'citation', contenteditable: 'false' },
    node.attrs.label,
  ],
  renderText: ({ node }) => node.attrs.label,
})

/** The entry as an element. Its markup may come from a template, from elsewhere or from a colleague. */
function drawEntry({ html, number }: BibliographyEntry, styleId: string): HTMLElement {
  const [line, words] = [document.createElement('span'), document.createElement('span')]
  words.className = 'doc-source'
  words.innerHTML = cleanHtml(html)
  line.append(isNumbered(styleId) ? `[${number}] ` : '', words)
  return line
}

const Bibliography = Node.create({
  name: 'bibliography',
  group: 'block',
  atom: true,
  addAttributes: () => ({
    title: { default: '', parseHTML: titleOfListing, renderHTML: () => ({}) },
    styleId: {
      default: 'apa',
      parseHTML: (element: HTMLElement) => element.dataset.style ?? 'apa',
      renderHTML: () => ({}),
    },
    entries: {
      default: [],
      renderHTML: () => ({}),
      parseHTML: (element: HTMLElement) =>
        entriesOfListing(element, (line, text): BibliographyEntry => ({
          html: text?.querySelector('.doc-source')?.innerHTML ?? '',
          number: Number(line.dataset.number) || 1,
        })),
    },
  }),
  parseHTML: () => [{ tag: 'div[data-type="bibliography"]' }],
  renderHTML({ node }) {
    const { title, styleId, entries } = node.attrs
    return listingMarkup({
      title,
      attrs: { 'data-type': 'bibliography', 'data-style': styleId },
      lines: entries.map((entry: BibliographyEntry) => ({
        text: drawEntry(entry, styleId),
        attrs: { 'data-number': String(entry.number) },
      })),
    })
  },
  addNodeView: () =>
    listingView(() => translations.t('editor:citations.noneListed', 'The sources that you cite appear here')),
})

export const citationNodes = [Citation, Bibliography]
