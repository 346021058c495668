import { artworksOf } from '~/modules/photos/model/fitted'
import { findLayer } from '~/modules/photos/model/layerTree'
import { holdPixels } from '~/modules/photos/pixels/pixelFiles'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { readJson, tabText } from '~/packages/db/textStore'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import type { OpenFitting } from './openFitting'

/** A design that is being laid outlives a reload, for as long as the layers are there that it belongs to. Gives back how to stop. */
export function keepFitting({ photo, fitting, tool }: PhotoEditor): () => void {
  if (photo.isReadOnly) return () => undefined
  const key = `zorvex:projects:fitting:${photo.id}`
  const kept = readJson<OpenFitting>(tabText.get(key))
  const { layers } = photo.content.get()
  if (kept && !fitting.get() && [kept.layerId, kept.baseId].every((id) => !id || findLayer(layers, id))) {
    fitting.set(kept)
    tool.set('mockup')
    openPanel('mockup')
  }
  return fitting.subscribe(() => {
    const open = fitting.get()
    if (!open) return tabText.remove(key)
    tabText.set(key, JSON.stringify(open))
    const sources = [...artworksOf(open).map(({ src }) => src), open.limit?.src]
    return void holdPixels(sources.filter((src) => src !== undefined))
  })
}
