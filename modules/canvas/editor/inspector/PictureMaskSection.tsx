/*
 * Offers a grid of shapes to cut the chosen pictures to, and a button that opens the grid or takes
 * the cut away. The section is open when an element has a mask or when the user has just asked for
 * one, so the mask itself needs no extra state.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ShapeGrid } from '~/shared/drawing/elements/shape/ShapeGrid'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { IconButton } from '~/shared/ui/IconButton'
import { InspectorSection } from './InspectorSection'
import { sharedValue, useElementChange } from './useElementChange'

/** Cuts pictures to a shape. The whole picture is kept. */
export function PictureMaskSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { canChange, change } = useElementChange(elements, { maskShape: undefined })
  // Needed only between the press on plus and the first choice, while no element has a mask to
  // keep the grid open.
  const [isChoosing, setChoosing] = useState(false)
  // One cut picture among several is enough, so that its mask can be released from here.
  const isCut = elements.some(({ maskShape }) => maskShape)
  const isOpen = isCut || isChoosing
  const take = () => {
    // Choosing a shape leaves this set, so it is cleared here as well; otherwise the grid would
    // stay open after the mask is gone.
    setChoosing(false)
    // Closing the grid before a shape was chosen makes no change to the design.
    if (isCut) change({ maskShape: undefined })
  }
  const button = isOpen ? (
    <IconButton size="sm" icon={X} label={t('mask.release', 'Release mask')} onClick={take} />
  ) : (
    <IconButton size="sm" icon={Plus} label={t('mask.add', 'Add mask')} onClick={() => setChoosing(true)} />
  )
  return (
    <InspectorSection title={t('mask.title', 'Mask')} actions={canChange && button}>
      {isOpen && (
        <div className="grid grid-cols-8 gap-1">
          <ShapeGrid
            size={20}
            disabled={!canChange}
            chosen={sharedValue(elements, ({ maskShape = '' }) => maskShape) ?? ''}
            onChoose={(maskShape) => change({ maskShape })}
          />
        </div>
      )}
    </InspectorSection>
  )
}
