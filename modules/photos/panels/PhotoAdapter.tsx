import { type ReactNode, useMemo } from 'react'
import { fillField } from '~/modules/photos/document/fields'
import { isLocked } from '~/modules/photos/model/layerTree'
import { fitText } from '~/modules/photos/text/fitText'
import { beginWith } from '~/modules/photos/text/placeText'
import { newText } from '~/modules/photos/text/textCommands'
import { readPicture } from '~/modules/photos/pixels/readPicture'
import { type PhotoEditor, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { translations } from '~/packages/core/translations'
import { type EditorAdapter, EditorAdapterContext } from '~/shared/drawing/panels/editorAdapter'
import { showToast } from '~/shared/ui/showToast'
import { toPhoto } from '~/modules/photos/stage/view'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { Point } from '~/shared/drawing/vectors/geometry'

const isPoint = (place: unknown): place is Point => typeof place === 'object' && place !== null && 'x' in place

/** What panels for every editor see of a photo. It takes pictures and texts. */
function createPhotoEditorAdapter(editor: PhotoEditor): EditorAdapter {
  const { photo, view, room, chosenLayers, placeNow, placePictures, zoomTo, textSettings, colors, run } = editor
  const ref = () => {
    const [layer] = chosenLayers()
    return layer ? { id: layer.id, type: layer.type === 'raster-layer' ? 'image' : layer.type } : null
  }
  const image = () => {
    const chosen = ref()
    return chosen?.type === 'image' ? chosen : null
  }
  /** The photo keeps a copy, whatever becomes of the file. */
  async function take(url: string, name: string) {
    const answer = await fetch(resolveMediaSrc(url))
    const file = answer.ok && (await answer.blob())
    const picture = file && (await readPicture(new File([file], name, { type: file.type }), photo.workspaceId))
    if (picture) return { ...picture, name }
    throw new Error(`${name} could not be read`)
  }
  const tell = (error: unknown) => {
    console.warn('A picture could not be placed:', error)
    showToast({ kind: 'error', title: translations.t('editor:i18n.failedToAddImage', 'Failed to add image') })
  }
  const nothing = () => undefined
  return {
    editorType: 'photo',
    addImage: (url, name, options = {}) => {
      const { place } = options
      void take(url, name).then((picture) => placePictures([picture], isPoint(place) ? place : undefined), tell)
    },
    replaceImage: (id, url, name) => {
      if (isLocked(photo.content.get().layers, id)) return false
      void take(url, name).then((picture) => run(fillField(photo.content.get(), id, picture)), tell)
      return true
    },
    placeNow,
    getSelectedElement: ref,
    getSelectedImageElement: image,
    getSelectedVideoElement: () => null,
    onSelectionChange: photo.chosen.subscribe,
    undo: photo.history.undo,
    redo: photo.history.redo,
    canUndo: () => photo.history.names.get().undo !== undefined,
    canRedo: () => photo.history.names.get().redo !== undefined,
    getZoom: () => view.get().zoom,
    setZoom: zoomTo,
    addText: (words, { place, fontFamily, fontSize, color } = {}) => {
      const at = isPoint(place) ? place : toPhoto(view.get(), { x: room.get().width / 2, y: room.get().height / 2 })
      const settings = { ...textSettings.get(), color: color ?? colors.get().front }
      const look = { ...settings, ...(fontFamily && { fontFamily }), ...(fontSize && { fontSize }) }
      const layer = newText(photo.content.get(), at, look)
      const textData = { ...look, ...layer.textData, content: words }
      beginWith(editor, { ...fitText(layer, textData), name: words.slice(0, 40) })
    },
    addBlock: nothing,
    addComponent: nothing,
    applyStyleToSelected: () => false,
    getLoadedFonts: () => [],
    addFont: nothing,
    markDirty: () => photo.session.persistence.markDirty(),
  }
}

export function PhotoAdapter({ children }: { children: ReactNode }) {
  const editor = usePhotoEditor()
  const open = useMemo(() => ({ adapter: createPhotoEditorAdapter(editor) }), [editor])
  return <EditorAdapterContext value={open}>{children}</EditorAdapterContext>
}
