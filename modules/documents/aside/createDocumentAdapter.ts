import type { Editor } from '@tiptap/core'
import { NodeSelection } from '@tiptap/pm/state'
import type { EditorAdapter, SelectedElementRef } from '~/shared/drawing/panels/editorAdapter'
import { insertImageBlock } from '~/modules/documents/schema/pictures/insertImageBlock'
import { elementToImageAttrs, type PanelElement } from '~/modules/documents/schema/pictures/vectorPictures'
import type { PictureAttributes } from '~/modules/documents/schema/pictures/pictureMarkup'
import { paintPicture } from '~/modules/documents/schema/pictures/paintPicture'

type Options = {
  /** How wide the text is. */
  room: () => number
  markDirty: () => void
}

const usualWidth = 320

/** How panels that serve every editor reach a document. What they add stands below the caret. */
export function createDocumentAdapter(editor: Editor, { room, markDirty }: Options): EditorAdapter {
  const chosenPicture = () => {
    const { selection } = editor.state
    return selection instanceof NodeSelection && selection.node.type.name === 'imageResize' ? selection : undefined
  }
  const chosen = (): SelectedElementRef | null => {
    const picture = chosenPicture()
    return picture ? { id: String(picture.from), type: 'image' } : null
  }
  const add = (attributes: Partial<PictureAttributes> | undefined) => {
    if (attributes) insertImageBlock(editor, attributes)
  }
  return {
    editorType: 'document',
    addImage(src, name, { width, height } = {}) {
      const wide = Math.min(width ?? usualWidth, room())
      add({ src, alt: name || null, width: wide, height: width && height ? Math.round((wide * height) / width) : null })
    },
    // A text holds no films: the way to one stands in it.
    addVideo(url, { youtubeVideoId } = {}) {
      const href = youtubeVideoId ? `https://www.youtube.com/watch?v=${encodeURIComponent(youtubeVideoId)}` : url
      const marks = [{ type: 'link', attrs: { href } }]
      editor.chain().focus().insertContent({ type: 'text', text: href, marks }).run()
    },
    addText: (text) => void editor.chain().focus().insertContent({ type: 'text', text }).run(),
    replaceImage(id, src, name) {
      const at = Number(id)
      if (editor.state.doc.nodeAt(at)?.type.name !== 'imageResize') return undefined
      editor.view.dispatch(editor.state.tr.setNodeAttribute(at, 'src', src).setNodeAttribute(at, 'alt', name || null))
      return true
    },
    getSelectedElement: chosen,
    getSelectedImageElement: chosen,
    getSelectedVideoElement: () => null,
    onSelectionChange(listener) {
      editor.on('selectionUpdate', listener)
      return () => void editor.off('selectionUpdate', listener)
    },
    // Prepared blocks belong to pages of a fixed size.
    addBlock: () => undefined,
    addComponent: (svg) => add(elementToImageAttrs('svg', { svgContent: svg, svgIsFullDocument: true })),
    addElement(type, props) {
      const { width = 96, height = 96 }: PanelElement = props
      const picture = elementToImageAttrs(type, props)
      add(picture && { ...picture, width, height })
    },
    applyStyleToSelected({ color }) {
      if (!color) return false
      const picture = chosenPicture()
      if (!picture) return editor.chain().focus().setColor(color).run()
      const { isShape, iconName } = picture.node.attrs
      const look = iconName ? { outline: { color } } : { fill: color }
      if (!isShape) return false
      const { tr } = editor.state
      for (const [name, value] of Object.entries(paintPicture(picture.node.attrs as PictureAttributes, look)))
        tr.setNodeAttribute(picture.from, name, value)
      editor.view.dispatch(tr.setSelection(NodeSelection.create(tr.doc, picture.from)))
      return true
    },
    undo: () => void editor.commands.undo(),
    redo: () => void editor.commands.redo(),
    canUndo: () => editor.can().undo(),
    canRedo: () => editor.can().redo(),
    getLoadedFonts: () => [...document.fonts].map(({ family }) => family),
    addFont: (family) => void document.fonts.load(`16px "${family}"`),
    markDirty,
  }
}
