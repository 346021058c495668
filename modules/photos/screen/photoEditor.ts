import { createContext, useContext } from 'react'
import { addLayers, type LayerChange } from '~/modules/photos/document/layerCommands'
import type { OpenPhoto } from '~/modules/photos/document/openPhoto'
import { findLayer } from '~/modules/photos/model/layerTree'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { TakenPicture } from '~/modules/photos/pixels/readPicture'
import type { PhotoPainter } from '~/modules/photos/stage/PhotoPainter'
import { fitView, type Size, toPhoto, type View, zoomAround } from '~/modules/photos/stage/view'
import type { PhotoToolId } from '~/modules/photos/tools/toolLayout'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { createObservable, type Observable, useObservable } from '~/shared/editor/observable'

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
  zoomTo: (zoom: number, at?: Point) => void
  fit: () => void
  /** Adds pictures in the middle of what is seen, or around a point of the photo. */
  placePictures: (pictures: TakenPicture[], at?: Point) => void
  chosenLayers: () => PhotoLayer[]
  run: (change: LayerChange | null) => void
}

export function createPhotoEditor(photo: OpenPhoto): PhotoEditor {
  const view = createObservable<View>({ zoom: 1, x: 0, y: 0 })
  const room = createObservable<Size>({ width: 0, height: 0 })
  const { content, chosen } = photo
  const middle = (): Point => ({ x: room.get().width / 2, y: room.get().height / 2 })

  function placePictures(pictures: TakenPicture[], at = toPhoto(view.get(), middle())): void {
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

  return {
    photo,
    tool: createObservable<PhotoToolId>('move'),
    view,
    room,
    entered: createObservable<string | undefined>(undefined),
    missing: createObservable<ReadonlySet<string>>(new Set()),
    drawn: createObservable(0),
    colors: createObservable({ front: '#000000', back: '#ffffff' }),
    painter: createObservable<PhotoPainter | undefined>(undefined),
    zoomTo: (zoom, at = middle()) => view.set(zoomAround(view.get(), zoom, at)),
    fit: () => view.set(fitView(room.get(), content.get())),
    placePictures,
    chosenLayers: () => [...chosen.get()].flatMap((id) => findLayer(content.get().layers, id) ?? []),
    run: photo.run,
  }
}

export const PhotoEditorContext = createContext<PhotoEditor | undefined>(undefined)

export function usePhotoEditor(): PhotoEditor {
  const editor = useContext(PhotoEditorContext)
  if (!editor) throw new Error('No photo is open here')
  return editor
}

/** The chosen layers as they are now. */
export function useChosenLayers(): PhotoLayer[] {
  const { photo } = usePhotoEditor()
  const { layers } = useObservable(photo.content)
  const chosen = useObservable(photo.chosen)
  return [...chosen].flatMap((id) => findLayer(layers, id) ?? [])
}
