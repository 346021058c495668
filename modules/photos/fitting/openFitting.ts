import { bitmapOf } from '~/modules/photos/painting/openLayer'
import { changeLayers, pathTo, replaceLayers } from '~/modules/photos/model/layerTree'
import { artworksOf, type FittedLook, type Quad } from '~/modules/photos/model/fitted'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { askWorker } from '~/modules/photos/pixels/askWorker'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { FittingAnswer, FittingOrder } from './fittingWorker'

/** A design while somebody lays it on the photo. Nothing of it is part of the photo before it is applied. */
export type OpenFitting = FittedLook & {
  corners: Quad
  /** What was found there, to which each design is fitted anew. */
  surface: Quad
  /** "Cup or bottle · 86% fit" */
  status?: string
  /** 0 to 1. */
  opacity: number
  /** The layer that it changes; without one it becomes a new one, above the base. */
  layerId?: string
  baseId?: string
  baseName: string
  limit?: PhotoLayer['psdLayerMask']
}

/** Light and shadow are seen well enough in this size. */
const longest = 1600

/** The photo without a layer and all that lies above it. */
function layersBelow(layers: PhotoLayer[], { layerId, baseId }: Pick<OpenFitting, 'layerId' | 'baseId'>): PhotoLayer[] {
  const id = layerId ?? baseId
  const [top] = id ? pathTo(layers, id) : []
  let at = top ? layers.indexOf(top) : 0
  // What is clipped to the base belongs to it.
  while (!layerId && layers[at - 1]?.clippingMask) at--
  const below = layers.slice(at)
  return layerId ? replaceLayers(below, (layer) => (layer.id === layerId ? [] : layer)) : below
}

export const renderGround = (editor: PhotoEditor, fitting: Pick<OpenFitting, 'layerId' | 'baseId'>) => {
  const { layers, width, height } = editor.photo.content.get()
  return renderPhoto(layersBelow(layers, fitting), width, height, longest)
}

/** Draws one fitted design, in a worker. */
export function createFitter() {
  const { ask, close } = askWorker<FittingOrder, FittingAnswer>(
    () => new Worker(new URL('./fittingWorker.ts', import.meta.url), { type: 'module' }),
  )
  const known = new Set<string>()
  return {
    ask,
    close,
    async setGround(editor: PhotoEditor, fitting: OpenFitting): Promise<void> {
      const base = await createImageBitmap(await renderGround(editor, fitting))
      const { src, bounds: box } = fitting.limit ?? {}
      const image = src && box && fitting.limit?.enabled ? await bitmapOf(src) : undefined
      const { width } = editor.photo.content.get()
      const limit = image && box ? { image, box } : undefined
      await ask({ kind: 'ground', width, base, limit }, image ? [base, image] : [base])
    },
    /** Gives the worker the designs that it has not seen yet. */
    async read(look: FittedLook): Promise<void> {
      const sources = new Set(artworksOf(look).map(({ src }) => src))
      const give = async (src: string) => {
        const image = await bitmapOf(src)
        await ask({ kind: 'artwork', src, image }, [image])
        known.add(src)
      }
      await Promise.all([...sources].filter((src) => !known.has(src)).map(give))
    },
  }
}

/** The layer that is being laid anew. On the stage it makes room for how it will be. */
export const layerInFitting = ({ tool, fitting }: PhotoEditor): string | undefined =>
  tool.get() === 'mockup' ? fitting.get()?.layerId : undefined

export function layersOnStage(editor: PhotoEditor): PhotoLayer[] {
  const { layers } = editor.photo.content.get()
  const id = layerInFitting(editor)
  return id ? changeLayers(layers, new Set([id]), (layer) => ({ ...layer, visible: false })) : layers
}
