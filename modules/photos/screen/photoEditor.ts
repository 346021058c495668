import { createContext, useContext } from 'react'
import { addLayers, type LayerChange } from '~/modules/photos/document/layerCommands'
import type { OpenPhoto } from '~/modules/photos/document/openPhoto'
import { fieldsOf, fieldUnder, fillField } from '~/modules/photos/document/fields'
import { findLayer } from '~/modules/photos/model/layerTree'
import { middleOf } from '~/modules/photos/model/turned'
import { newLayer, type PhotoLayer, type ShapeKind, type TextData } from '~/modules/photos/model/photoLayer'
import { startCrop } from '~/modules/photos/crop/cropping'
import { leaveText } from '~/modules/photos/text/placeText'
import { prepareEmoji } from '~/modules/photos/text/textFonts'
import type { CropState } from '~/modules/photos/crop/cropFrame'
import type { OpenFitting } from '~/modules/photos/fitting/openFitting'
import type { Refining } from '~/modules/photos/refining/refining'
import type { PhotoResult } from '~/modules/photos/results/photoResults'
import { type BrushRecord, keepBrush, loadBrush } from '~/modules/photos/brushes/brushRecord'
import type { SelectionMark } from '~/modules/photos/desk/deskOrders'
import { openDesk, type PixelDesk } from '~/modules/photos/desk/openDesk'
import type { MaskBrush } from '~/modules/photos/masks/maskBrush'
import type { CopySource } from '~/modules/photos/painting/copySource'
import { prepareLayer } from '~/modules/photos/painting/paintStroke'
import type { DrawnOutline } from '~/modules/photos/selections/drawSelection'
import type { WandClick } from '~/modules/photos/selections/wand'
import { firstOptions, type ToolOptions } from '~/modules/photos/tools/toolOptions'
import type { TakenPicture } from '~/modules/photos/pixels/readPicture'
import { emptyPen, endPath, type PenState } from '~/modules/photos/pen/pen'
import type { PhotoPainter } from '~/modules/photos/stage/PhotoPainter'
import { fitView, isSameView, type Size, toPhoto, type View, zoomAround } from '~/modules/photos/stage/view'
import type { PhotoToolId } from '~/modules/photos/tools/toolLayout'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { createObservable, type Observable, useObservable } from '~/shared/editor/observable'

export type InspectorTab = 'properties' | 'adjust'
export type Writing = { id: string; start: number; end: number }
export type OpenComments = { selectedId?: string; /** The next click says where one belongs. */ isPlacing?: boolean }
export type Guides = { x?: number; y?: number }

export type PhotoEditor = {
  photo: OpenPhoto
  tool: Observable<PhotoToolId>
  view: Observable<View>
  room: Observable<Size>
  /** The group whose members are chosen one by one. */
  entered: Observable<string | undefined>
  /** Addresses of pictures that could not be loaded. */
  missing: Observable<ReadonlySet<string>>
  /** Counts what was drawn, for pictures beside the stage. */
  drawn: Observable<number>
  colors: Observable<{ front: string; back: string }>
  painter: Observable<PhotoPainter | undefined>
  /** Which tab of the column at the side is open, and where in it a mark of a layer leads. */
  tab: Observable<InspectorTab>
  section: Observable<string | undefined>
  /** The text that somebody writes in, and what is marked there. */
  writing: Observable<Writing | undefined>
  /** What new texts look like. */
  textSettings: Observable<TextData>
  shapeKind: Observable<ShapeKind>
  crop: Observable<CropState | undefined>
  maskBrush: Observable<MaskBrush>
  pen: Observable<PenState>
  /** A design that is being laid on something in the photo. */
  fitting: Observable<OpenFitting | undefined>
  /** The edge of the selection, while it is drawn anew. */
  refining: Observable<Refining | undefined>
  /** What was removed, filled in and made since the photo was opened, the newest first. */
  results: Observable<PhotoResult[]>
  /** Where selections and strokes are worked out. */
  desk: PixelDesk
  selection: Observable<SelectionMark | undefined>
  /** The outline of the selection to be. */
  outline: Observable<DrawnOutline | undefined>
  wandClick: Observable<WandClick | undefined>
  /** Where a click waits for its answer. */
  tapped: Observable<Point | undefined>
  brush: Observable<BrushRecord>
  toolOptions: Observable<ToolOptions>
  copySource: Observable<CopySource>
  /** The comments, while they are open. */
  comments: Observable<OpenComments | undefined>
  /** While the corners of the chosen layer can be drawn apart. */
  isDistorting: Observable<boolean>
  /** Where the dragged box has caught. */
  guides: Observable<Guides>
  /** Of the part of the stage that is seen. */
  middle: () => Point
  zoomTo: (zoom: number, at?: Point) => void
  fit: () => void
  /** Whether all of the photo is seen, as large as there is room. */
  isFitted: () => boolean
  /**
   * Shows the whole photo as large as there is room above a sheet that covers so much of the stage. Whoever looks closer stays
   * there.
   */
  keepInSight: (covered: number) => void
  /** Where something new goes. */
  placeNow: () => Point
  /** Adds pictures there, or around a point of the photo. An empty field at that point takes the first one. */
  placePictures: (pictures: TakenPicture[], at?: Point) => void
  chosenLayers: () => PhotoLayer[]
  run: (change: LayerChange | null) => void
}

/** A notice of a comment leads to it. */
function askedComment(): OpenComments | undefined {
  const selectedId = new URLSearchParams(location.search).get('comment') ?? undefined
  return selectedId ? { selectedId } : undefined
}

/** Of new texts, where the brand has none of its own. */
export const usualFont = 'Golos Text'

/** So large that it is read well on the whole photo. */
const firstText = ({ width, height }: { width: number; height: number }): TextData => ({
  content: '',
  fontFamily: usualFont,
  fontSize: Math.max(12, Math.round(Math.min(width, height) / 12)),
  lineHeight: 1.2,
  alignment: 'left',
})

export function createPhotoEditor(photo: OpenPhoto): PhotoEditor {
  const view = createObservable<View>({ zoom: 1, x: 0, y: 0 })
  const room = createObservable<Size>({ width: 0, height: 0 })
  const { content, chosen } = photo
  let covered = 0
  const roomAbove = (height: number): Size => {
    const { width, height: whole } = room.get()
    return { width, height: Math.max(whole / 4, whole - height) }
  }
  const middle = (): Point => {
    const { width, height } = roomAbove(covered)
    return { x: width / 2, y: height / 2 }
  }

  /** An empty field that is chosen waits for the next picture. */
  function placeNow(): Point {
    const field = fieldsOf(content.get()).find(({ id }) => chosen.get().has(id))
    return field ? middleOf(field.bounds) : toPhoto(view.get(), middle())
  }

  function placePictures(all: TakenPicture[], at = placeNow()): void {
    const [first, ...others] = all
    const field = first && fieldUnder(content.get(), at)
    if (field) photo.run(fillField(content.get(), field.id, first))
    const pictures = field ? others : all
    const { width, height } = content.get()
    const isWithin = at.x >= 0 && at.y >= 0 && at.x <= width && at.y <= height
    const center = isWithin ? at : { x: width / 2, y: height / 2 }
    const layers = pictures.map((picture, index) => {
      const scale = Math.min(1, width / picture.width, height / picture.height)
      const size = { width: Math.round(picture.width * scale), height: Math.round(picture.height * scale) }
      const aside = (index * Math.min(width, height)) / 40
      const bounds = {
        x: Math.round(center.x - size.width / 2 + aside),
        y: Math.round(center.y - size.height / 2 + aside),
        ...size,
      }
      return newLayer(picture.name, bounds, { src: picture.src })
    })
    if (layers.length > 0) photo.run(addLayers(content.get(), layers.toReversed()))
  }

  const editor: PhotoEditor = {
    photo,
    tool: createObservable<PhotoToolId>('move'),
    view,
    room,
    entered: createObservable<string | undefined>(undefined),
    missing: createObservable<ReadonlySet<string>>(new Set()),
    drawn: createObservable(0),
    tab: createObservable<InspectorTab>('properties'),
    section: createObservable<string | undefined>(undefined),
    writing: createObservable<Writing | undefined>(undefined),
    textSettings: createObservable<TextData>(firstText(content.get())),
    shapeKind: createObservable<ShapeKind>('rectangle'),
    crop: createObservable<CropState | undefined>(undefined),
    maskBrush: createObservable<MaskBrush>({
      size: Math.max(8, Math.round(Math.min(content.get().width, content.get().height) / 12)),
      hardness: 0.5,
      opacity: 1,
      mode: 'hide',
    }),
    pen: createObservable<PenState>(emptyPen),
    fitting: createObservable<OpenFitting | undefined>(undefined),
    refining: createObservable<Refining | undefined>(undefined),
    results: createObservable<PhotoResult[]>([]),
    desk: openDesk(),
    selection: createObservable<SelectionMark | undefined>(undefined),
    outline: createObservable<DrawnOutline | undefined>(undefined),
    wandClick: createObservable<WandClick | undefined>(undefined),
    tapped: createObservable<Point | undefined>(undefined),
    brush: createObservable<BrushRecord>(loadBrush()),
    toolOptions: createObservable<ToolOptions>(firstOptions),
    copySource: createObservable<CopySource>({}),
    comments: createObservable<OpenComments | undefined>(askedComment()),
    isDistorting: createObservable(false),
    guides: createObservable<Guides>({}),
    colors: createObservable({ front: '#000000', back: '#ffffff' }),
    painter: createObservable<PhotoPainter | undefined>(undefined),
    middle,
    zoomTo: (zoom, at = middle()) => view.set(zoomAround(view.get(), zoom, at)),
    fit: () => view.set(fitView(roomAbove(covered), content.get())),
    isFitted: () => isSameView(view.get(), fitView(roomAbove(covered), content.get())),
    keepInSight(height) {
      const isFitted = editor.isFitted()
      covered = height
      if (isFitted) editor.fit()
    },
    placeNow,
    placePictures,
    chosenLayers: () => [...chosen.get()].flatMap((id) => findLayer(content.get().layers, id) ?? []),
    run: photo.run,
  }
  followTools(editor)
  followSelection(editor)
  return editor
}

/** What is half done with one tool ends when another is taken up, or something else is chosen. */
function followTools(editor: PhotoEditor): void {
  const { photo, tool, crop, writing, isDistorting, pen } = editor
  tool.subscribe(() => {
    const isCropping = tool.get() === 'crop'
    if (isCropping !== (crop.get() !== undefined)) {
      if (isCropping) startCrop(editor, 'document')
      else crop.set(undefined)
    }
    if (tool.get() !== 'move') leaveText(editor)
    if (tool.get() === 'text') void prepareEmoji()
    if (tool.get() !== 'pen') endPath(editor)
  })
  photo.chosen.subscribe(() => {
    const chosen = photo.chosen.get()
    const id = writing.get()?.id
    if (id && !chosen.has(id)) leaveText(editor)
    isDistorting.set(false)
    if (pen.get().drawn.length === 0) pen.set(emptyPen)
  })
  photo.content.subscribe(() => {
    const [frame, { width, height }] = [crop.get(), photo.content.get()]
    if (frame && (frame.docWidth !== width || frame.docHeight !== height)) startCrop(editor, 'document')
  })
}

/** The raster of a selection is that of the photo. */
function followSelection(editor: PhotoEditor): void {
  const { photo, tool, selection, outline, wandClick, brush, desk, painter, refining } = editor
  let size = photo.content.get()
  tool.subscribe(() => {
    outline.set(undefined)
    wandClick.set(undefined)
    prepareLayer(editor)
  })
  photo.content.subscribe(() => {
    const { width, height } = photo.content.get()
    if (width !== size.width || height !== size.height) {
      selection.set(undefined)
      if (desk.isOpen()) void desk.ask({ kind: 'photo', width, height })
    }
    size = photo.content.get()
  })
  photo.chosen.subscribe(() => prepareLayer(editor))
  selection.subscribe(() => !selection.get() && refining.set(undefined))
  brush.subscribe(() => keepBrush(brush.get()))
  desk.onPatch(({ x, y, width, height, data }) => painter.get()?.showPainted(x, y, new ImageData(data, width, height)))
}

export const PhotoEditorContext = createContext<PhotoEditor | undefined>(undefined)

export function usePhotoEditor(): PhotoEditor {
  const editor = useContext(PhotoEditorContext)
  if (!editor) throw new Error('No photo is open here')
  return editor
}

/** Whether the bar below the photo has room for words. Open panels leave less than the window has. */
export const useHasWords = (): boolean => useObservable(usePhotoEditor().room).width > 880

/** The chosen layers as they are now. */
export function useChosenLayers(): PhotoLayer[] {
  const { photo } = usePhotoEditor()
  const { layers } = useObservable(photo.content)
  const chosen = useObservable(photo.chosen)
  return [...chosen].flatMap((id) => findLayer(layers, id) ?? [])
}
