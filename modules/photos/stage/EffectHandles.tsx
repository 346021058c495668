import type { PointerEvent } from 'react'
import { changeChosen } from '~/modules/photos/document/layerCommands'
import { isLocked } from '~/modules/photos/model/layerTree'
import type { LayerEffects } from '~/modules/photos/model/photoLayer'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { type Text, text } from '~/packages/core/text'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { useObservable } from '~/shared/editor/observable'
import { followHandle } from './followHandle'
import { DiamondHandle, SquareHandle } from './Handles'
import { toStage } from './view'

const base = 3.5
type Placed = 'spotBlur' | 'linearBlur' | 'gradientOverlay'
const labels: Record<Placed, Text> = {
  spotBlur: text('photos:effect.spotBlur', 'Spot blur'),
  linearBlur: text('photos:effect.linearBlur', 'Linear blur'),
  gradientOverlay: text('photos:effect.gradient', 'Gradient overlay'),
}

/** Where the effects of the chosen layer lie on it: the sharp place of a blur, and the line of a gradient. */
export function EffectHandles() {
  const editor = usePhotoEditor()
  const { photo, view, tool } = editor
  const shown = useObservable(view)
  const { layers } = useObservable(photo.content)
  const current = useObservable(tool)
  const [layer, ...others] = useChosenLayers()
  if (!layer || others.length > 0 || current !== 'move' || photo.isReadOnly || isLocked(layers, layer.id)) return null
  const { id, bounds, effects = {} } = layer
  const { gradientOverlay, spotBlur, linearBlur } = effects
  const onStage = (x = 0.5, y = 0.5): Point =>
    toStage(shown, { x: bounds.x + x * bounds.width, y: bounds.y + y * bounds.height, width: 0, height: 0 })
  const drag = <Name extends Placed>(name: Name, place: (x: number, y: number) => Partial<LayerEffects[Name]>) => ({
    base,
    cursor: 'move',
    onDragStart: (event: PointerEvent<SVGElement>) =>
      followHandle(editor, event, (at) => {
        const next = place((at.x - bounds.x) / bounds.width, (at.y - bounds.y) / bounds.height)
        const change = changeChosen(photo.content.get(), new Set([id]), labels[name], (one) => ({
          ...one,
          effects: { ...one.effects, [name]: { ...one.effects?.[name], ...next } },
        }))
        photo.runLive(change, new Set([id]))
      }),
  })
  const line = gradientOverlay?.enabled ? gradientOverlay : undefined
  const [from, to] = line ? [onStage(line.x1, line.y1), onStage(line.x2, line.y2)] : []
  return (
    <svg className="pointer-events-none absolute inset-0 size-full overflow-visible">
      {from && to && (
        <>
          <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} className="stroke-primary" strokeWidth={1.5} />
          <SquareHandle {...from} {...drag('gradientOverlay', (x1, y1) => ({ x1, y1 }))} name="gradient-from" />
          <SquareHandle {...to} {...drag('gradientOverlay', (x2, y2) => ({ x2, y2 }))} name="gradient-to" />
        </>
      )}
      {spotBlur?.enabled && (
        <DiamondHandle
          {...onStage(spotBlur.x, spotBlur.y)}
          {...drag('spotBlur', (x, y) => ({ x, y }))}
          name="spot-blur"
        />
      )}
      {linearBlur?.enabled && (
        <DiamondHandle
          {...onStage(linearBlur.x, linearBlur.y)}
          {...drag('linearBlur', (x, y) => ({ x, y }))}
          name="linear-blur"
        />
      )}
    </svg>
  )
}
