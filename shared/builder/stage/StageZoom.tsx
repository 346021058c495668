import { Minus, Plus } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BuilderSide } from '~/shared/builder/pages/openPages'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { type BuilderView, zoomBounds } from './builderView'
import { useCanvasZoom } from './useCanvasZoom'

/** How large the page shows. */
export function StageZoom({ pages, view }: { pages: BuilderSide; view: BuilderView }) {
  const { t } = useTranslation('editor')
  const builder = useObservable(pages.builder)
  const zoom = useCanvasZoom(view)
  const turn = useEffectEvent((amount: number) => (amount > 0 ? zoom.handleZoomOut() : zoom.handleZoomIn()))
  useEffect(() => {
    const follow = (amount: number) => turn(amount)
    builder?.on('stage:wheel', follow)
    return () => void builder?.off('stage:wheel', follow)
  }, [builder])
  return (
    <div className="flex items-center gap-0.5 rounded-md bg-card p-1 shadow-sm">
      <IconButton
        size="sm"
        icon={Minus}
        label={t('zoom.zoomOut', 'Zoom Out')}
        tooltipSide="top"
        disabled={zoom.zoomPercentage <= zoomBounds.least}
        onClick={zoom.handleZoomOut}
      />
      <span className="w-16">
        <Input
          size="sm"
          inset
          inputMode="numeric"
          aria-label={t('zoom.label', 'Zoom')}
          value={zoom.zoomInput}
          onChange={zoom.handleZoomInputChange}
          onBlur={zoom.handleZoomInputCommit}
          onDoubleClick={zoom.handleZoomToFit}
          onKeyDown={(event) => event.key === 'Enter' && zoom.handleZoomInputCommit()}
          suffix="%"
        />
      </span>
      <IconButton
        size="sm"
        icon={Plus}
        label={t('zoom.zoomIn', 'Zoom In')}
        tooltipSide="top"
        disabled={zoom.zoomPercentage >= zoomBounds.most}
        onClick={zoom.handleZoomIn}
      />
    </div>
  )
}
