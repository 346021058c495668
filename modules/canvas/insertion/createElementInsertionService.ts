import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { isPlace } from '~/modules/canvas/editor/elementOperations'
import { changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { backgroundSourcesOf } from '~/modules/canvas/editor/permissions/pictureSources'
import {
  expandMaskedGroupImages,
  hasRestrictedReplaceSource,
  isPicture,
  ofFormerLogo,
  ofFormerPicture,
} from '~/modules/canvas/editor/permissions/replacing'
import { updatePage } from '~/modules/canvas/commands/pages'
import { pictureBackground } from '~/modules/canvas/commands/setImageAsBackground'
import { librarySide, readDrawing } from '~/modules/canvas/import/readDrawing'
import { getDefaultTextStyle } from '~/modules/canvas/text/defaultTextStyle'
import { measureText } from '~/shared/drawing/elements/text/measureText'
import { followed } from '~/modules/canvas/text/replaceText'
import { setTextLook } from '~/modules/canvas/text/setTextLook'
import { firstColor } from '~/modules/canvas/tools/brush'
import { filmFields } from '~/modules/canvas/tools/films'
import { fillFrame, frameFor } from '~/modules/canvas/tools/frames'
import { newPicture, newText, roomFor, widthFor } from '~/modules/canvas/tools/newElements'
import { newCode } from '~/modules/canvas/tools/qrCode'
import type { AddedTextStyle, EditorAdapter, Replaced } from '~/shared/drawing/panels/editorAdapter'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Box, CanvasElement, ElementPatch, ElementType, NewElement } from '~/shared/drawing/page/element'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'

const backgroundLabel = text('editor:history.setBackground', 'Set as page background')

const isVideo = ({ type }: CanvasElement) => type === 'video'

const numberIn = (value: string) => Number.parseFloat(value)
const styleFields: Record<string, (value: string) => ElementPatch> = {
  color: (fill) => ({ fill }),
  'font-family': (fontFamily) => ({ fontFamily }),
  'font-size': (value) => ({ fontSize: numberIn(value) }),
  'font-weight': (fontWeight) => ({ fontWeight }),
  'line-height': (value) => ({ lineHeight: numberIn(value) }),
  'letter-spacing': (value) => ({ letterSpacing: numberIn(value) }),
  'text-transform': (value) => ({ textTransform: value as ElementPatch['textTransform'] }),
  'font-style': (fontStyle) => ({ fontStyle }),
  'border-radius': (value) => ({ borderRadius: numberIn(value) }),
}

/** A look by the names of CSS as fields of an element; what elements do not have is left out. */
export const fieldsOfStyle = (style: Record<string, string>): ElementPatch =>
  Object.assign({}, ...Object.entries(style).map(([name, value]) => styleFields[name]?.(value)))

export type ElementInsertionService = ReturnType<typeof createElementInsertionService>

/** How a picture comes to fill the open page. */
function backgroundSide({ design, design: { store, state, permissions } }: CanvasEditor) {
  return {
    canSetBackground() {
      const page = store.page(state.get().pageId)
      if (!page || !permissions.get().canOnBackground(page)) return false
      return backgroundSourcesOf(design, page).sources.includes('any')
    },
    setBackground(imageSrc: string, { storageKey: imageStorageKey }: { storageKey?: string } = {}) {
      const { pageId } = state.get()
      const background = pictureBackground(store.page(pageId)?.background, { imageSrc, imageStorageKey })
      design.run({ ...updatePage(pageId, { background }), label: backgroundLabel })
    },
  }
}

/** What a field of a kind fills that has no words. */
function newPlace(kind: string, page: Box, color: string): NewElement {
  const side = Math.round(Math.min(page.width, page.height) * 0.3)
  const size = { width: Math.round(page.width * 0.4), height: Math.round(page.height * 0.4) }
  if (kind === 'qr') return { ...newCode(page), mergeField: 'text' }
  if (kind === 'video') return { ...size, type: 'video', mergeField: 'videoSrc' }
  if (kind === 'image' || kind === 'logo')
    return { ...size, type: kind, mergeField: 'imageSrc', imageObjectFit: 'cover' }
  return { type: 'rectangle', mergeField: 'fill', fill: color, width: side, height: side }
}

/** How panels that serve every editor put things into the open design, and change what is chosen there. */
export function createElementInsertionService(editor: CanvasEditor) {
  const { design, view } = editor
  const { store } = design

  function add({ type, ...fields }: NewElement, place: unknown = editor.placeNow()): void {
    editor.guardedAddElement(type, fields, isPlace(place) ? place : editor.placeNow())
  }
  const pageAt = (place: unknown) => {
    const { width, height } = (isPlace(place) && store.page(place.pageId)) || editor.pageBox()
    return { x: 0, y: 0, width, height }
  }
  /** The first of the chosen ones, or of what lies in a masked group, in whose place anything may come. */
  const chosen = (fits: (element: CanvasElement) => boolean) =>
    expandMaskedGroupImages(design, editor.selected.get()).find(
      (element) => fits(element) && !hasRestrictedReplaceSource(design, element),
    )
  const refOf = (element: CanvasElement | undefined) => (element ? { id: element.id, type: element.type } : null)

  /** Says why where a lock keeps the element as it is; false where a colleague or the template does. */
  function replace(id: string, fields: ElementPatch): Replaced {
    const element = store.find(id)
    if (!element) return undefined
    if (element.locked) {
      return isPicture(element)
        ? translations.t('editor:images.lockedCantReplace', 'Element is locked. Unlock it to replace the image.')
        : translations.t('editor:videos.lockedCantReplace', 'Element is locked. Unlock it to replace the video.')
    }
    if (hasRestrictedReplaceSource(design, element) || !design.may(id, 'editContent')) return false
    return editor.updateAnywhere([id], fields)
  }
  const ofPicture = (id: string, source: ElementPatch): ElementPatch => ({
    ...ofFormerPicture,
    ...(store.find(id)?.type === 'logo' && ofFormerLogo),
    ...source,
  })

  function addText(words: string, { source, place, color, ...style }: AddedTextStyle = {}): void {
    const page = pageAt(place)
    const longest = Math.max(...words.split('\n').map((line) => line.length))
    const first = newText(page, words, 0.035)
    const { fontFamily = getDefaultTextStyle().fontFamily, fontWeight = first.fontWeight, lineHeight } = style
    const fontSize = style.fontSize ?? first.fontSize ?? 16
    const { type: _, ...element } = {
      ...first,
      fontFamily,
      fontWeight: String(fontWeight),
      fontSize,
      width: widthFor(page, fontSize, longest),
      lineHeight: lineHeight ?? first.lineHeight,
      textAlign: (style.textAlign ?? 'left') as ElementPatch['textAlign'],
      ...(color && { fill: color }),
      ...(source && followed(source, words)),
    }
    const height = measureText({ ...element, type: 'text', id: '' }) || element.height
    // These words are wanted as they are, unless somebody goes on writing.
    editor.addToWrite('text', { ...element, height }, isPlace(place) ? place : undefined, words.length)
  }

  function placeForText(words: string) {
    const page = editor.pageBox()
    // What fills it is longer than its own name.
    const width = Math.round(roomFor(page))
    return { ...newText(page, words, 0.035), width, textAlign: 'center' as const, mergeField: 'text' }
  }

  const adapter = {
    editorType: 'design',
    placeNow: (at) => editor.placeNow(at && view.toWorld(at.clientX, at.clientY)),
    addImage(url, name, { width = 300, height = 200, storageKey, insertAsNew, place } = {}) {
      const source = { imageSrc: url, imageStorageKey: storageKey, ...(name && { name }) }
      const frame = frameFor(editor, isPlace(place) ? place : editor.placeNow())
      if (frame) return void fillFrame(editor, frame, source)
      const target = insertAsNew ? undefined : chosen(isPicture)
      if (target) replace(target.id, ofPicture(target.id, source))
      else add(newPicture(pageAt(place), { width, height }, source), place)
      return undefined
    },
    /** A logo never takes the place of what is chosen. */
    addLogo(url, name, { width = 200, height = 200, storageKey, place } = {}) {
      const source = { imageSrc: url, imageStorageKey: storageKey, name: name || 'Logo' }
      add({ ...newPicture(pageAt(place), { width, height }, source), type: 'logo' }, place)
    },
    addVideo(url, options = {}) {
      const { width = 1920, height = 1080, place } = options
      add({ ...newPicture(pageAt(place), { width, height }, filmFields(url, options)), type: 'video' }, place)
    },
    addText,
    replaceImage: (id, url, name, { storageKey, brandAssetId, brandAssetClass } = {}) =>
      replace(
        id,
        ofPicture(id, {
          imageSrc: url,
          imageStorageKey: storageKey,
          brandAssetId,
          brandAssetClass,
          ...(name && { name }),
        }),
      ),
    replaceVideo: (id, url, options = {}) => replace(id, filmFields(url, options)),
    ...backgroundSide(editor),
    getSelectedElement: () => refOf(editor.selected.get()[0]),
    getSelectedImageElement: () => refOf(chosen(isPicture)),
    getSelectedVideoElement: () => refOf(chosen(isVideo)),
    onSelectionChange: editor.selected.subscribe,
    // Blocks of a design are copied with their ids, which is not the business of panels for all editors.
    addBlock: () => undefined,
    async addDrawing(svg, name, place) {
      const at = isPlace(place) && place.isExact ? place.middle : undefined
      const found = await readDrawing(editor, svg, name, at, librarySide)
      if (typeof found === 'function') found()
      return typeof found === 'function'
    },
    addComponent(svg) {
      void readDrawing(editor, svg, '').then((found) => typeof found === 'function' && found())
    },
    addElement(type, props, place) {
      const page = pageAt(place)
      const side = Math.round(Math.min(page.width, page.height) * 0.15)
      // Icons come in the grey of their tiles.
      const ofBrand = type === 'icon' && design.state.get().brandColors?.[0]
      add({ width: side, height: side, ...props, ...(ofBrand && { fill: ofBrand }), type: type as ElementType }, place)
    },
    updateElementById: (id, updates) => void editor.guardedUpdateElement(id, updates),
    applyStyleToSelected(style) {
      const fields = fieldsOfStyle(style)
      const ids = Object.keys(fields).length ? changeableIds(design, editor.selected.get(), fields) : []
      if (ids.length) setTextLook(editor, ids, () => fields)
      return ids.length > 0
    },
    undo: design.undo,
    redo: design.redo,
    canUndo: () => design.history.get().undo !== undefined,
    canRedo: () => design.history.get().redo !== undefined,
    getLoadedFonts: () => [...document.fonts].map(({ family }) => family),
    addFont: (family) => void ensureFontLoaded(family),
    markDirty: design.persistence.markDirty,
    getDesignMetadata: () => ({ ...design.metadata.get() }),
    getSelectedRawElements: editor.selected.get,
  } satisfies EditorAdapter

  return {
    ...adapter,
    /** A place that each row of a data set fills with its own words, picture or colour. */
    addPlaceholderElement(kind: string, mergeTag: string, name = mergeTag.replaceAll('_', ' ')) {
      const isText = kind === 'text'
      const place = isText ? placeForText(name) : newPlace(kind, editor.pageBox(), firstColor(design.state.get()))
      add({ ...place, mergeTag, name })
    },
  }
}
