import type { Editor } from '@tiptap/core'
import { NodeSelection } from '@tiptap/pm/state'
import type { EditorAdapter, SelectedElementRef } from '~/shared/drawing/panels/editorAdapter'
import { insertImageBlock } from '~/modules/documents/schema/pictures/insertImageBlock'
import { elementToImageAttrs, type PanelElement } from '~/modules/documents/schema/pictures/vectorPictures'
import type { PictureAttributes } from '~/modules/documents/schema/pictures/pictureMarkup'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { paintPicture } from '~/modules/documents/schema/pictures/paintPicture'
import { pictureWords } from '~/shared/builder/pictures'

type Options = {
  /** How wide the text is. */
  room: () => number
  markDirty: () => void
  /** Stores pictures where those of documents lie, and puts them into the text. */
  insertPictures: (files: File[], at: undefined, alt: string) => void
  store: (picture: File) => Promise<string>
}

/** A picture of the workspace, whose address ends after a while. */
async function copyOf(address: string, name: string): Promise<File> {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`${name}: ${answer.status}`)
  const picture = await answer.blob()
  return new File([picture], name, { type: picture.type })
}

const usualWidth = 320

function tellNotAdded(error: unknown): void {
  console.warn('[documents] a picture could not be copied:', error)
  showToast({ kind: 'error', title: translations.t('editor:i18n.failedToAddImage', 'Failed to add image') })
}

/** How panels that serve every editor reach a document. What they add stands below the caret. */
export function createDocumentAdapter(editor: Editor, options: Options): EditorAdapter {
  const { room, markDirty, insertPictures, store } = options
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
    addImage(src, name, { width, height, storageKey } = {}) {
      if (storageKey)
        return void copyOf(src, name).then((picture) => insertPictures([picture], undefined, name), tellNotAdded)
      const wide = Math.min(width ?? usualWidth, room())
      return add({
        src,
        alt: pictureWords(name) || null,
        width: wide,
        height: width && height ? Math.round((wide * height) / width) : null,
      })
    },
    // A text holds no films: the way to one stands in it.
    hasPublicFilms: true,
    linksFilms: true,
    addVideo(url, { youtubeVideoId, title } = {}) {
      const href = youtubeVideoId ? `https://www.youtube.com/watch?v=${encodeURIComponent(youtubeVideoId)}` : url
      const link = { type: 'text', text: title || href, marks: [{ type: 'link', attrs: { href } }] }
      const space = { type: 'text', text: ' ' }
      const { parent, parentOffset } = editor.state.selection.$from
      const isAfterWord = /\S$/.test(parent.textBetween(0, parentOffset, undefined, ' '))
      editor
        .chain()
        .focus()
        .insertContent(isAfterWord ? [space, link, space] : [link, space])
        .run()
    },
    addText: (text) => void editor.chain().focus().insertContent({ type: 'text', text }).run(),
    replaceImage(id, src, name, { storageKey } = {}) {
      const former = editor.state.doc.nodeAt(Number(id))
      if (former?.type.name !== 'imageResize') return undefined
      const replace = (next: string) => {
        const { doc, tr } = editor.state
        // Somebody may have written above it meanwhile.
        doc.descendants((node, at) => {
          if (node.type === former.type && node.attrs.src === former.attrs.src)
            tr.setNodeAttribute(at, 'src', next).setNodeAttribute(at, 'alt', pictureWords(name) || null)
        })
        editor.view.dispatch(tr)
      }
      if (storageKey) void copyOf(src, name).then(store).then(replace, tellNotAdded)
      else replace(src)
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
