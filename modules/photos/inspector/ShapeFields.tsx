/*
 * Draws the fill, line, point count and corner radius fields for one layer. ShapeFields decides
 * from the layer's data which fields apply and hands the radii to CornerFields. Both build a
 * change from the current content with changeChosen, send it through photo.runLive on each edit,
 * and call photo.settle when the field commits. Fields hold no state of their own, so what they
 * show follows the layer prop.
 */
import { changeChosen } from '~/modules/photos/document/layerCommands'
import { hexOf, rgbOf } from '~/modules/photos/model/layerColors'
import type { PathData, PhotoLayer, ShapeData } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import { section } from './section'

const label = text('photos:step.shape', 'Change shape')

/**
 * What shapes and paths have in common here. The optional corners is the point count of a polygon
 * or star, not a corner radius.
 */
type Paint = Pick<ShapeData | PathData, 'fillColor' | 'strokeColor'> & { strokeWidth: number; corners?: number }

/** Four corners, from the top left one clockwise, each round by itself. */
function CornerFields({ layer, isOff }: { layer: PhotoLayer; isOff: boolean }) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const { cornerRadius = 0 } = layer
  // cornerRadius may be one number for all corners or a list. Both become four numbers: 12 gives
  // [12, 12, 12, 12], and a short list [10, 20] gives [10, 20, 0, 0].
  const radii = [0, 1, 2, 3].map((at) => (Array.isArray(cornerRadius) ? (cornerRadius[at] ?? 0) : cornerRadius))
  // A radius may reach half the shorter side, where two neighbouring arcs meet. A box of 300 by
  // 120 allows 60.
  const most = Math.round(Math.min(layer.bounds.width, layer.bounds.height) / 2)
  // Four equal radii are stored as a single number, others as the list: [8, 8, 8, 8] becomes 8,
  // while [8, 0, 8, 8] stays as it is.
  const set = (next: number[]) =>
    photo.runLive(
      changeChosen(photo.content.get(), new Set([layer.id]), text('photos:step.corners', 'Round corners'), (one) => ({
        ...one,
        cornerRadius: next.every((radius) => radius === next[0]) ? next[0] : next,
      })),
      new Set([layer.id]),
    )
  // Builds one radius field. Fractions are rounded for display only, and a null from the field
  // changes nothing.
  const field = (words: string, mark: string, value: number, change: (value: number) => void) => (
    <NumberField
      label={words}
      mark={mark}
      inset
      size="sm"
      min={0}
      max={most}
      decimals={0}
      disabled={isOff}
      value={Math.round(value)}
      onChange={(next) => next !== null && change(next)}
      onCommit={photo.settle}
    />
  )
  // Same clockwise order as radii and as the marks string below, since one index reads all three.
  const names = [
    t('corner.topLeft', 'Corner at the top left'),
    t('corner.topRight', 'Corner at the top right'),
    t('corner.bottomRight', 'Corner at the bottom right'),
    t('corner.bottomLeft', 'Corner at the bottom left'),
  ]
  // The grid fills row by row, so the bottom left corner, index 3, must come before the bottom
  // right, index 2. The grid is fixed to ltr so that left corners stay on the left in languages
  // written from right to left. The field for all corners shows the first radius even when the
  // four differ, and editing it overwrites all four.
  const order = [0, 1, 3, 2]
  return (
    <>
      {field(t('corner.all', 'All corners'), t('corner.all', 'All corners'), radii[0] ?? 0, (value) =>
        set([value, value, value, value]),
      )}
      <div dir="ltr" className="grid grid-cols-2 gap-2">
        {order.map((at) => (
          <div key={at}>
            {field(names[at] ?? '', '◜◝◞◟'[at] ?? '', radii[at] ?? 0, (value) =>
              set(radii.map((radius, place) => (place === at ? value : radius))),
            )}
          </div>
        ))}
      </div>
    </>
  )
}

/** Fill, line and corners of a shape or a path. Pictures have corners alone. */
export function ShapeFields({ layer, isOff }: { layer: PhotoLayer; isOff: boolean }) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const { data: swatches } = useBrandSwatches(photo.workspaceId)
  const { shapeData, pathData } = layer
  // Shape data wins for display if a layer has both kinds.
  const paint = shapeData ?? pathData
  // Patches whichever of the two data objects the layer has, and adds neither to a layer without
  // it.
  const set = (patch: Partial<Paint>) =>
    photo.runLive(
      changeChosen(photo.content.get(), new Set([layer.id]), label, (one) => ({
        ...one,
        ...(one.shapeData && { shapeData: { ...one.shapeData, ...patch } }),
        ...(one.pathData && { pathData: { ...one.pathData, ...patch } }),
      })),
      new Set([layer.id]),
    )
  // Builds a colour picker for fill or line. Null stands for no colour in the layer data, so hexOf
  // and rgbOf translate in each direction.
  const color = (key: 'fillColor' | 'strokeColor', words: string, none: string) => (
    <ColorPicker
      label={words}
      size="sm"
      withChannels
      none={none}
      swatches={swatches}
      disabled={isOff}
      value={hexOf(paint?.[key] ?? null) ?? ''}
      onChange={(next) => {
        // A line of width 0 would not show after a colour is picked, so it gets a hundredth of the
        // layer's width, at least 1: 640 gives 6, and 40 gives 1. Clearing the colour leaves the
        // stored width alone, so it returns with the next colour.
        const strokeWidth = paint?.strokeWidth || Math.max(1, Math.round(layer.bounds.width / 100))
        set({ [key]: next ? rgbOf(next) : null, ...(key === 'strokeColor' && next && { strokeWidth }) })
      }}
      onCommit={photo.settle}
    />
  )
  const kind = shapeData?.kind
  // Raster layers can be rounded too, but not those with children.
  const hasCorners = kind === 'rectangle' || (layer.type === 'raster-layer' && !layer.children)
  // Point counts below 3 are dropped and those above 60 are cut to 60. Without a stored count a
  // star shows 5 and a polygon 6.
  const hasPoints = kind === 'polygon' || kind === 'star'
  if (!paint && !hasCorners) return null
  return (
    <div className={section}>
      {paint && (
        <>
          <div className="grid grid-cols-2 gap-2">
            {kind !== 'line' && color('fillColor', t('shape.fill', 'Fill'), t('shape.noFill', 'No fill'))}
            {color('strokeColor', t('shape.stroke', 'Line'), t('text.noLine', 'No line'))}
          </div>
          <NumberField
            label={t('shape.strokeWidth', 'Line width')}
            inset
            size="sm"
            min={0}
            max={2000}
            decimals={1}
            disabled={isOff || !paint.strokeColor}
            value={paint.strokeWidth ?? 0}
            onChange={(next) => next !== null && set({ strokeWidth: next })}
            onCommit={photo.settle}
          />
        </>
      )}
      {hasPoints && (
        <NumberField
          label={kind === 'star' ? t('shape.points', 'Points') : t('shape.corners', 'Corners')}
          inset
          size="sm"
          min={3}
          max={60}
          decimals={0}
          disabled={isOff}
          value={shapeData?.corners ?? (kind === 'star' ? 5 : 6)}
          onChange={(next) => next !== null && next >= 3 && set({ corners: Math.min(60, next) })}
          onCommit={photo.settle}
        />
      )}
      {hasCorners && <CornerFields layer={layer} isOff={isOff} />}
    </div>
  )
}
