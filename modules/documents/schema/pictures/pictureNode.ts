import { type Attributes, Node } from '@tiptap/core'
import { NodeSelection, Plugin, PluginKey, TextSelection } from '@tiptap/pm/state'
import { isPictureAddress } from '~/shared/writing/editor/textKit'
import { pictureBehind } from './pictureBehind'
import { plainLook } from './paintPicture'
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

/** Kept in an attribute of its own, unless it is as usual. */
function kept<Value extends string | number | boolean | null>(name: string, usual: Value) {
  const attribute = `data-${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`
  return {
    default: usual,
    parseHTML: (image: HTMLElement) => {
      const text = image.getAttribute(attribute)
      if (text === null) return usual
      if (typeof usual === 'boolean') return text === 'true'
      return typeof usual === 'number' ? Number(text) || 0 : text
    },
    renderHTML: ({ [name]: value }: Record<string, Value>) =>
      value === usual || value === null ? {} : { [attribute]: String(value) },
  }
}

const look = {
  ...plainLook,
  isShape: false,
  iconName: null,
  iconColor: '#333333',
  iconStrokeWidth: 2,
  iconFill: null,
  drawingStrokes: null,
  madeFrom: null,
}

const attributes: Record<keyof PictureAttributes, Attributes[string]> = {
  src: { default: null },
  alt: { default: null },
  width: size('width'),
  height: size('height'),
  dataWrap: choice('wrap', ['inline', 'square', 'infront', 'behind']),
  dataPosition: choice('position', ['center', 'left', 'right']),
  dataOffsetX: offset('offsetX'),
  dataOffsetY: offset('offsetY'),
  ...(Object.fromEntries(Object.entries(look).map(([name, usual]) => [name, kept(name, usual)])) as Record<
    keyof typeof look,
    Attributes[string]
  >),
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
  renderHTML({ node, HTMLAttributes }) {
    const { wrapper, image } = pictureMarkup(node.attrs as PictureAttributes)
    const own = Object.entries(HTMLAttributes).filter(([name]) => name.startsWith('data-'))
    return ['span', wrapper, ['img', { ...image, ...Object.fromEntries(own) }]]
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
