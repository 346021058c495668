import { type Attributes, Node } from '@tiptap/core'
import { NodeSelection, Plugin, PluginKey, TextSelection } from '@tiptap/pm/state'
import { isPictureAddress } from '~/shared/writing/editor/textKit'
import { pictureBehind } from './pictureBehind'
import { type PictureAttributes, pictureMarkup } from './pictureMarkup'
import { PictureView } from './PictureView'

const wrapperOf = (image: HTMLElement) => image.closest<HTMLElement>('[data-image-wrapper]')
const size = (name: 'width' | 'height') => ({
  default: null,
  parseHTML: (image: HTMLElement) => Number.parseFloat(image.getAttribute(name) ?? '') || null,
})
const choice = (stored: string, choices: string[]) => ({
  default: choices[0],
  parseHTML: (image: HTMLElement) => choices.find((one) => one === wrapperOf(image)?.dataset[stored]) ?? choices[0],
})
const offset = (stored: string) => ({
  default: 0,
  parseHTML: (image: HTMLElement) => Number(wrapperOf(image)?.dataset[stored]) || 0,
})

const attributes: Record<keyof PictureAttributes, Attributes[string]> = {
  src: { default: null },
  alt: { default: null },
  width: size('width'),
  height: size('height'),
  dataWrap: choice('wrap', ['inline', 'square', 'infront', 'behind']),
  dataPosition: choice('position', ['center', 'left', 'right']),
  dataOffsetX: offset('offsetX'),
  dataOffsetY: offset('offsetY'),
  drawingStrokes: { default: null, parseHTML: (image) => image.dataset.drawingStrokes ?? null },
}

/** A picture of a document, as large as somebody made it, with the text above, around, behind or before it. */
export const DocumentPicture = Node.create({
  name: 'imageResize',
  group: 'inline',
  inline: true,
  // Moved by the pointer, whatever kind that is, not by the browser.
  draggable: false,
  addAttributes: () => attributes,
  parseHTML: () => [{ tag: 'img[src]', getAttrs: (image) => isPictureAddress(image.getAttribute('src')) && null }],
  renderHTML({ node }) {
    const { wrapper, image } = pictureMarkup(node.attrs as PictureAttributes)
    return ['span', wrapper, ['img', image]]
  },
  addNodeView() {
    return ({ node, getPos }) => new PictureView(this.editor, node, getPos)
  },
  addKeyboardShortcuts: () => ({
    Escape({ editor }) {
      const { selection, tr } = editor.state
      if (!(selection instanceof NodeSelection) || selection.node.type.name !== 'imageResize') return false
      editor.view.dispatch(tr.setSelection(TextSelection.near(tr.doc.resolve(selection.to))))
      return true
    },
  }),
  addProseMirrorPlugins: () => [new Plugin({ key: new PluginKey('pictureBehind'), props: pictureBehind })],
})
