import { Mark } from '@tiptap/core'

/** The words that a comment is about. Several comments may lie over each other. */
export const CommentMark = Mark.create({
  name: 'commentPassage',
  inclusive: false,
  excludes: '',
  addAttributes: () => ({
    passageId: {
      default: null,
      parseHTML: (element) => element.getAttribute('data-passage-id'),
      renderHTML: ({ passageId }) => ({ 'data-passage-id': passageId }),
    },
  }),
  parseHTML: () => [{ tag: 'span[data-passage-id]' }],
  renderHTML: ({ HTMLAttributes }) => ['span', HTMLAttributes, 0],
})
