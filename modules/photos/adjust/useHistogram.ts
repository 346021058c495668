/*
 * Renders the layers below an adjustment, counts the visible pixels by brightness and returns the
 * counts, or undefined before the first are ready. The work is asynchronous; a result that arrives
 * after the layer changed or the component went away is dropped.
 */
import { useEffect, useState } from 'react'
import { replaceLayers } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'

const enough = 200

/** How bright the photo is without an adjustment and what lies above it, counted in 256 steps. */
export function useHistogram(layer: PhotoLayer): number[] | undefined {
  const { photo } = usePhotoEditor()
  const [counts, setCounts] = useState<number[]>()
  const { id, type } = layer
  useEffect(() => {
    let isGone = false
    const { layers, width, height } = photo.content.get()
    const at = layers.findIndex((one) => one.id === id)
    const isOwn = type !== 'adjustment-layer'
    // Layers run from top to bottom, so those after the adjustment lie below it. A layer of
    // another type is kept in, and only its own adjustments are taken off.
    const below = at < 0 || isOwn ? layers : layers.slice(at + 1)
    const before = replaceLayers(below, (one) => (one.id === id ? { ...one, adjustments: undefined } : one))
    void renderPhoto(before, width, height, enough)
      .then((canvas) => {
        const { data } = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height) ?? {}
        if (isGone || !data) return
        const found = Array.from({ length: 256 }, () => 0)
        for (let place = 0; place < data.length; place += 4) {
          const [red = 0, green = 0, blue = 0, opacity = 0] = data.subarray(place, place + 4)
          // The weights add up to 1, so white lands on 255, the last step; pure red gives 76.
          const light = Math.round(0.299 * red + 0.587 * green + 0.114 * blue)
          if (opacity > 0) found[light] = (found[light] ?? 0) + 1
        }
        setCounts(found)
      })
      .catch((error: unknown) => console.warn('No histogram could be drawn:', error))
    return () => {
      isGone = true
    }
  }, [photo, id, type])
  return counts
}
