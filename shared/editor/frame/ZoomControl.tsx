import { colon } from '~/packages/core/languages/colon'
import { Minus, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { zoom: number; onZoomChange: (percent: number) => void }

const [smallest, largest, step] = [50, 200, 10]
const presets = [50, 75, 90, 100, 125, 150, 200]

/** How large the pages show, in percent. */
export function ZoomControl({ zoom, onZoomChange }: Props) {
  const { t } = useTranslation('editor')
  return (
    <div className="flex items-center">
      <IconButton
        size="xs"
        icon={Minus}
        label={t('zoom.zoomOut', 'Zoom Out')}
        tooltipSide="top"
        disabled={zoom <= smallest}
        onClick={() => onZoomChange(Math.max(smallest, zoom - step))}
      />
      <DropdownMenu
        side="top"
        align="center"
        entries={presets.map((percent) => ({
          label: `${percent}%`,
          checked: percent === zoom,
          onSelect: () => onZoomChange(percent),
        }))}
        trigger={
          <button
            type="button"
            aria-label={`${t('zoom.label', 'Zoom')}${colon()}${zoom}%`}
            className="tnum h-6 w-11 rounded-sm text-center hover:bg-hover hover:text-foreground"
          >
            {zoom}%
          </button>
        }
      />
      <IconButton
        size="xs"
        icon={Plus}
        label={t('zoom.zoomIn', 'Zoom In')}
        tooltipSide="top"
        disabled={zoom >= largest}
        onClick={() => onZoomChange(Math.min(largest, zoom + step))}
      />
    </div>
  )
}
