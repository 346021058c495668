import { Node } from '@tiptap/core'
import { readColor } from '~/packages/core/brand/readColor'

export const coverLooks = ['arches', 'column', 'frame', 'hills'] as const
export type CoverLook = (typeof coverLooks)[number]

/** What a cover carries: how it looks, and the colours it is painted with. Only colours reach its style. */
export const coverMarkup = (look: unknown, colors: unknown) => {
  const painted = String(colors)
    .split(' ')
    .flatMap((color) => readColor(color) ?? [])
  return {
    'data-type': 'cover-page',
    'data-look': coverLooks.find((one) => one === look) ?? coverLooks[0],
    'data-colors': painted.join(' '),
    style: painted.map((color, index) => `--cover-${index + 1}: ${color}`).join('; '),
  }
}

/** The first page of a document. The text after it begins on the next one. */
export const CoverNode = Node.create({
  name: 'coverPage',
  group: 'block',
  content: 'block+',
  isolating: true,
  defining: true,
  addAttributes: () => ({
    look: { default: coverLooks[0], parseHTML: (element) => element.dataset.look, rendered: false },
    colors: { default: '', parseHTML: (element) => element.dataset.colors ?? '', rendered: false },
  }),
  parseHTML: () => [{ tag: 'div[data-type="cover-page"]' }],
  renderHTML: ({ node }) => ['div', coverMarkup(node.attrs.look, node.attrs.colors), 0],
})
