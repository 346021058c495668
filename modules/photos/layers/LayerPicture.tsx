/*
 * Shows the small picture at the start of a layer's row. The cases are tested in a fixed order:
 * missing image, group, plain fill, icon, placeholder, and last a canvas that the stage's painter
 * fills. The painting happens in an effect, so the canvas exists by then, and it runs again
 * whenever the stage reports a new drawing.
 */
import { CircleAlert, Folder, Image, Type } from 'lucide-react'
import { memo, useEffect, useRef } from 'react'
import { adjustmentEntries } from '~/modules/photos/adjust/adjustmentCatalogue'
import type { LayerPanelRow } from '~/modules/photos/model/layerRows'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useObservable } from '~/shared/editor/observable'

/**
 * In CSS pixels, equal to `size-7`. The canvas has twice as many each way, 56 by 56, to stay sharp
 * on dense screens.
 */
const size = 28

/** A layer as its row shows it, drawn from what the stage has unpacked. */
export const LayerPicture = memo(function LayerPicture({ row, isMissing }: { row: LayerPanelRow; isMissing: boolean }) {
  const { painter, drawn } = usePhotoEditor()
  const canvas = useRef<HTMLCanvasElement>(null)
  // The value itself goes unused; as a dependency of the effect it brings a repaint after the
  // stage has drawn.
  const turn = useObservable(drawn)
  const { id, type, thumbnail, fillColor, adjustmentType, children } = row
  const isDrawn = thumbnail !== undefined || type === 'shape' || type === 'path'
  useEffect(() => {
    // The ref is null when one of the returns below gave something other than a canvas, and the
    // painter may not be there yet.
    if (canvas.current && isDrawn) painter.get()?.drawThumbnail(id, canvas.current)
  }, [painter, id, thumbnail, isDrawn, turn, row])
  if (isMissing)
    return (
      <span className="flex size-7 shrink-0 items-center justify-center rounded-sm bg-red-soft text-red-text">
        <CircleAlert size={16} aria-hidden />
      </span>
    )
  if (children) return <Folder size={18} className="mx-1.25 shrink-0 text-muted-foreground" aria-hidden />
  if (fillColor) return <span className="size-7 shrink-0 rounded-sm border" style={{ background: fillColor }} />
  // A layer that is neither text nor a known adjustment finds no entry, so `Icon` is undefined and
  // the next cases decide.
  const Icon = type === 'text' ? Type : adjustmentEntries.find((entry) => entry.type === adjustmentType)?.icon
  if (Icon)
    return (
      <span className="flex size-7 shrink-0 items-center justify-center rounded-sm border text-muted-foreground">
        <Icon size={16} aria-hidden />
      </span>
    )
  if (!isDrawn)
    return (
      <span className="flex size-7 shrink-0 items-center justify-center rounded-sm border border-dashed text-subtle-foreground">
        <Image size={14} aria-hidden />
      </span>
    )
  return (
    <canvas
      ref={canvas}
      width={size * 2}
      height={size * 2}
      aria-hidden
      className="size-7 shrink-0 rounded-sm border bg-[repeating-conic-gradient(var(--color-muted)_0_25%,var(--color-card)_0_50%)] bg-size-[8px_8px]"
    />
  )
})
