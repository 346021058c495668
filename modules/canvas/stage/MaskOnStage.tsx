import { type ReactNode, useEffect } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { usePart } from '~/shared/editor/observable'
import { MaskedMembers } from '~/shared/drawing/elements/mask/MaskedMembers'
import { elementBoxStyle, elementSvgTransform } from '~/shared/drawing/paint/elementBoxStyle'
import type { StageView } from './stageView'

/** The hole as it is seen while it is dragged: its outline is that of before, stretched to the new size. */
function heldTransform(mask: CanvasElement, held: CanvasElement): string {
  const scale = [held.width, held.height].map((side = 1, index) => side / ((index ? mask.height : mask.width) || 1))
  return `${elementSvgTransform(held)} scale(${scale.join(' ')})`
}

type Props = { view: StageView; containerId: string; mask?: CanvasElement; children: ReactNode }

/** Members seen through a mask. While the mask itself is chosen it can be taken hold of, although nothing is drawn of it. */
export function MaskOnStage({ view, containerId, mask, children }: Props) {
  const isChosen = usePart(view.design.state, ({ selectedIds }) => !!mask && selectedIds.includes(mask.id))
  useEffect(() => {
    if (!mask || !isChosen) return undefined
    return view.onFrame(() => {
      const held = view.preview.find(mask.id)
      const hole = view.preview.nodeOf(containerId)?.querySelector('clipPath > *, mask > *')
      if (held) hole?.setAttribute('transform', heldTransform(mask, held))
    })
  }, [view, containerId, mask, isChosen])
  return (
    <>
      <MaskedMembers mask={mask}>{children}</MaskedMembers>
      {mask && isChosen && (
        <div data-element-id={mask.id} style={elementBoxStyle(mask)}>
          <div className="absolute inset-0" />
        </div>
      )}
    </>
  )
}
