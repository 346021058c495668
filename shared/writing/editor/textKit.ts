import { type AnyExtension, Extension, Mark, mergeAttributes, Node } from '@tiptap/core'
import Highlight from '@tiptap/extension-highlight'
import Subscript from '@tiptap/extension-subscript'
import Superscript from '@tiptap/extension-superscript'
import TextAlign from '@tiptap/extension-text-align'
import { TextStyleKit } from '@tiptap/extension-text-style'
import { StarterKit, type StarterKitOptions } from '@tiptap/starter-kit'
import { FindInText } from '~/shared/writing/find/findInText'
import { readTypedLink } from '~/packages/core/markup/typedLink'

/** The name of a colleague, which opens their card where the text is read. */
const Mention = Mark.create({
  name: 'mention',
  inclusive: false,
  addAttributes: () => ({
    userId: {
      default: null,
      parseHTML: (element) => element.getAttribute('data-mention'),
      renderHTML: ({ userId }) => ({ 'data-mention': userId }),
    },
  }),
  parseHTML: () => [{ tag: 'span[data-mention]' }],
  renderHTML: ({ HTMLAttributes }) => ['span', mergeAttributes({ class: 'doc-mention' }, HTMLAttributes), 0],
})

export const isPictureAddress = (address: string | null) => /^(https?:|\/(?!\/)|data:image\/)/i.test(address ?? '')

/** A picture on a line of its own. */
export const Picture = Node.create({
  name: 'image',
  group: 'block',
  draggable: true,
  addAttributes: () => ({ src: { default: null }, alt: { default: null }, width: { default: null } }),
  parseHTML: () => [{ tag: 'img[src]', getAttrs: (image) => isPictureAddress(image.getAttribute('src')) && null }],
  renderHTML: ({ HTMLAttributes }) => ['img', HTMLAttributes],
})

/** Keys that nobody handles are tried again without Shift: with nothing left to redo they would undo. */
const RedoKeys = Extension.create({
  name: 'redoKeys',
  priority: 200,
  addKeyboardShortcuts() {
    const redo = () => {
      this.editor.commands.redo()
      return true
    }
    return { 'Shift-Mod-z': redo, 'Shift-Mod-я': redo }
  },
})

/** Everything that text can be set in, in every field and document: marks, sizes, colours, links, names of colleagues. */
export function textKit(more: Partial<StarterKitOptions> = {}): AnyExtension[] {
  return [
    StarterKit.configure({
      heading: { levels: [1, 2, 3, 4] },
      link: {
        openOnClick: false,
        defaultProtocol: 'https',
        isAllowedUri: (address) => /^(https?:|mailto:|tel:|\/(?!\/)|#)/i.test(address) || !!readTypedLink(address),
        shouldAutoLink: (address) => readTypedLink(address) !== undefined,
      },
      trailingNode: false,
      ...more,
    }),
    RedoKeys,
    Subscript,
    Superscript,
    TextStyleKit.configure({ lineHeight: false }),
    Highlight.configure({ multicolor: true }),
    TextAlign.configure({ types: ['paragraph', 'heading'] }),
    Mention,
    FindInText,
  ]
}
