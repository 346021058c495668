import { Node } from '@tiptap/core'
import { markerProperties, parseListLevelFormats } from '~/shared/writing/document/listFormats'

const attribute = (name: string, stored: string, className: string) => ({
  default: null,
  parseHTML: (element: HTMLElement) => element.getAttribute(stored),
  renderHTML: ({ [name]: value }: Record<string, unknown>) =>
    typeof value === 'string' && value ? { [stored]: value, class: `${className}-${value}` } : {},
})

const listAttributes = () => ({
  listStyleType: attribute('listStyleType', 'data-list-style', 'list-style'),
  listScheme: attribute('listScheme', 'data-list-scheme', 'list-scheme'),
  listLevelFormats: {
    default: null,
    parseHTML: (element: HTMLElement) => element.getAttribute('data-list-levels'),
    renderHTML: ({ listLevelFormats }: Record<string, unknown>) => {
      const text = typeof listLevelFormats === 'string' ? listLevelFormats : ''
      const levels = parseListLevelFormats(text)
      return levels ? { 'data-list-levels': text, style: markerProperties(levels) } : {}
    },
  },
})

/** Lists are flat: how deep an item stands is said by the item. */
export const BulletList = Node.create({
  name: 'bulletList',
  group: 'block list',
  content: 'listItem+',
  addAttributes: listAttributes,
  parseHTML: () => [{ tag: 'ul' }],
  renderHTML: ({ HTMLAttributes }) => ['ul', HTMLAttributes, 0],
})

export const OrderedList = Node.create({
  name: 'orderedList',
  group: 'block list',
  content: 'listItem+',
  addAttributes: () => ({
    ...listAttributes(),
    start: {
      default: 1,
      parseHTML: (element: HTMLElement) => Number(element.getAttribute('start') ?? 1) || 1,
      renderHTML: ({ start }: Record<string, unknown>) => (start === 1 ? {} : { start }),
    },
  }),
  parseHTML: () => [{ tag: 'ol' }],
  renderHTML: ({ HTMLAttributes }) => ['ol', HTMLAttributes, 0],
})

const pixels = (name: string, stored: string, property: string) => ({
  default: null,
  parseHTML: (element: HTMLElement) => Number.parseFloat(element.getAttribute(stored) ?? '') || null,
  renderHTML: ({ [name]: value }: Record<string, unknown>) =>
    typeof value === 'number' ? { [stored]: value, style: `${property}: ${value}px` } : {},
})

export const ListItem = Node.create({
  name: 'listItem',
  content: 'paragraph+',
  defining: true,
  addAttributes: () => ({
    indent: {
      default: 0,
      parseHTML: (element: HTMLElement) => Math.min(8, Math.max(0, Number(element.dataset.listLevel) || 0)),
      renderHTML: ({ indent }: Record<string, unknown>) => (indent ? { 'data-list-level': indent } : {}),
    },
    listIndent: pixels('listIndent', 'data-list-indent', '--list-indent'),
    listGap: pixels('listGap', 'data-list-gap', '--list-gap'),
    marginRight: pixels('marginRight', 'data-margin-right', 'margin-inline-end'),
  }),
  parseHTML: () => [{ tag: 'li' }],
  renderHTML: ({ HTMLAttributes }) => ['li', HTMLAttributes, 0],
})
