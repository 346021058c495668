/*
 * Edits one point of a shape while its outline is being shaped. The id of the point comes from the
 * shaping state of the design, the point itself from the contours of the stored element. Changes
 * go out through view.pointEditing, so this panel writes no path itself. With no matching point it
 * shows a hint instead, and in both cases the button at the top ends the shaping.
 */
import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { useElement } from '~/modules/canvas/document/useElement'
import { contoursOf } from '~/modules/canvas/document/shapePath'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { applyMatrix } from '~/shared/drawing/vectors/geometry'
import type { PathNodeType } from '~/shared/drawing/vectors/paths/pathNodes'
import { usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { InspectorSection } from './InspectorSection'

/** The chosen point of the shape that is being edited, at its place on the page. */
export function PointSection({ elements: [chosen] }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design, view } = useCanvasEditor()
  // The prop only says which element is meant. Its content is taken from the store, so the numbers
  // follow while a point is moved.
  const element = useElement(design.store, chosen?.id ?? '')
  const nodeId = usePart(design.state, ({ shaping }) => shaping?.nodeId)
  // A shape may have several contours, so their points are put into one list and the chosen one is
  // found in whichever holds it.
  const nodes = element ? contoursOf(element).flatMap((contour) => contour.nodes) : []
  const node = nodes.find(({ id }) => id === nodeId)
  // Made before the check below, since both the hint and the fields need a way out.
  const leave = (
    <Button size="sm" variant="soft" onClick={() => design.update({ shaping: undefined })}>
      {t('points.done', 'Done')}
    </Button>
  )
  // Also reached when the chosen point is no longer among the nodes, for example once it was
  // deleted.
  if (!element || !node) {
    return (
      <InspectorSection title={t('points.title', 'Points')} actions={leave}>
        <p className="text-sm text-muted-foreground">
          {t('points.hint', 'Choose a point to change it. Click the line to add one, or drag the line to bend it.')}
        </p>
      </InspectorSection>
    )
  }
  // A node is stored in the element's own coordinates. The matrix brings it to the page, and
  // store.find is handed over to look up other elements by id.
  const place = applyMatrix(pageMatrix(element, design.store.find), node)
  // The field gives a place, but move takes a distance. With the point at x 40, typing 55 moves it
  // by 15 across and 0 down.
  const moveTo = (axis: 'x' | 'y') => (value: number | null) => {
    // An emptied field gives null and moves nothing. The distance is taken from the exact place
    // and not from the rounded number on show, so the point lands on what was typed.
    if (value !== null) view.pointEditing?.move({ x: 0, y: 0, [axis]: value - place[axis] })
  }
  const types: { value: PathNodeType; label: string }[] = [
    { value: 'corner', label: t('points.corner', 'Corner') },
    { value: 'smooth', label: t('points.smooth', 'Smooth') },
    { value: 'symmetric', label: t('points.symmetric', 'Symmetric') },
  ]
  // Places are rounded to two decimals for the fields only: 12.3456 is shown as 12.35 and stays as
  // it is until a number is entered.
  return (
    <InspectorSection title={t('points.one', 'Point')} actions={leave}>
      <div className="grid grid-cols-2 gap-2">
        <NumberField
          inset
          label="X"
          value={Math.round(place.x * 100) / 100}
          onChange={moveTo('x')}
          onCommit={design.settle}
        />
        <NumberField
          inset
          label="Y"
          value={Math.round(place.y * 100) / 100}
          onChange={moveTo('y')}
          onCommit={design.settle}
        />
      </div>
      <div className="flex items-center justify-between gap-2">
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('points.kind', 'Kind of point')}
          options={types}
          value={node.type}
          onChange={(type) => view.pointEditing?.setType(type)}
        />
        <IconButton
          size="sm"
          icon={Trash2}
          label={t('points.delete', 'Delete point')}
          onClick={() => view.pointEditing?.remove()}
        />
      </div>
    </InspectorSection>
  )
}
