import { type Attributes, Node } from '@tiptap/core'
import { NodeSelection, Plugin, PluginKey, TextSelection } from '@tiptap/pm/state'
import { isPictureAddress } from '~/shared/writing/editor/textKit'
import { pictureBehind } from './pictureBehind'
import { PictureView } from './PictureView'

export type Wrap = 'inline' | 'square' | 'infront' | 'behind'
export type Place = 'left' | 'center' | 'right'

export type PictureAttributes = {
  src: string
  alt: string | null
  width: number | null
  height: number | null
  /** How the text goes on beside it. */
  dataWrap: Wrap
  dataPosition: Place
  /** From the place in the text that it belongs to, for pictures before or behind the text. */
  dataOffsetX: number
  dataOffsetY: number
}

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
}

/** How a picture stands on the page: what its wrapper and the picture itself carry. */
export function pictureMarkup(picture: PictureAttributes) {
  const { src, alt, width, height, dataWrap, dataPosition, dataOffsetX, dataOffsetY } = picture
  const isFree = dataWrap === 'behind' || dataWrap === 'infront'
  const look = [width && `width: ${width}px`, width && height && `aspect-ratio: ${width} / ${height}`]
  return {
    wrapper: {
      'data-image-wrapper': '',
      'data-wrap': dataWrap,
      'data-position': dataPosition,
      ...(isFree && {
        'data-offset-x': String(dataOffsetX),
        'data-offset-y': String(dataOffsetY),
        style: `--x: ${dataOffsetX}px; --y: ${dataOffsetY}px`,
      }),
    },
    image: {
      src,
      ...(alt && { alt }),
      ...(width && { width: String(width) }),
      ...(height && { height: String(height) }),
      loading: 'lazy',
      ...(width && { style: look.filter(Boolean).join('; ') }),
    },
  }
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
