import { Node } from '@tiptap/core'

/** A place in the text with a name, by which others refer to it. */
export const BookmarkNode = Node.create({
  name: 'bookmark',
  group: 'inline',
  inline: true,
  atom: true,
  selectable: false,
  addAttributes: () => ({
    name: {
      default: '',
      parseHTML: (element) => element.dataset.name ?? '',
      renderHTML: ({ name }) => ({ 'data-name': name }),
    },
  }),
  parseHTML: () => [{ tag: 'span[data-type="bookmark"]' }],
  renderHTML: ({ HTMLAttributes }) => ['span', { 'data-type': 'bookmark', ...HTMLAttributes }],
})
