import { Maximize, Minus, Plus } from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Camera } from '~/modules/canvas/stage/Camera'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useCanvasEditor } from './CanvasEditorContext'

const steps = [5, 10, 25, 33, 50, 67, 75, 100, 125, 150, 200, 300, 400, 800, 1600, 3200, 6400]

/** The next round number of percent in either direction. */
export function zoomStep(zoom: number, direction: 1 | -1): number {
  const percent = zoom * 100
  const next =
    direction === 1 ? steps.find((step) => step > percent + 0.5) : steps.findLast((step) => step < percent - 0.5)
  return (next ?? percent) / 100
}

/** Written without React, as it changes in each frame while the page is zoomed. */
function Percent({ camera }: { camera: Camera }) {
  const field = useRef<HTMLSpanElement>(null)
  useLayoutEffect(() => {
    const write = () => {
      const text = field.current?.firstChild
      const percent = `${Math.round(camera.zoom * 100)}%`
      if (text && text.nodeValue !== percent) text.nodeValue = percent
    }
    write()
    return camera.onChange(write)
  }, [camera])
  return <span ref={field}>100%</span>
}

export function ZoomControl() {
  const { t, i18n } = useTranslation('editor')
  const { design, view, isWhiteboard, isOpenCanvas, isEndless } = useCanvasEditor()
  const { camera } = design
  const fitWords = isWhiteboard
    ? t('whiteboard.seeAll', 'See everything')
    : isOpenCanvas
      ? t('frames.fitAll', 'Fit all')
      : t('zoom.fit', 'Whole page')
  const fitKey = isWhiteboard ? 'F' : '⇧1'
  const entries = [
    { label: fitWords, shortcut: fitKey, onSelect: view.fit },
    { label: t('zoom.selection', 'Selection'), shortcut: '⇧2', onSelect: view.fitSelection },
    'line' as const,
    ...[50, 100, 200].map((step) => ({
      label: new Intl.NumberFormat(i18n.language, { style: 'percent' }).format(step / 100),
      onSelect: () => camera.zoomTo(step / 100),
    })),
  ]
  return (
    <div className="absolute end-3 bottom-4 hidden items-center rounded-md border bg-card p-0.5 shadow-sm xl:flex">
      {isEndless && (
        <IconButton size="sm" icon={Maximize} iconSize={14} label={fitWords} shortcut={fitKey} onClick={view.fit} />
      )}
      <IconButton
        size="sm"
        icon={Minus}
        iconSize={14}
        label={t('zoom.out', 'Zoom out')}
        shortcut="⌘-"
        onClick={() => camera.zoomTo(zoomStep(camera.zoom, -1))}
      />
      <DropdownMenu
        side="top"
        align="center"
        entries={entries}
        trigger={
          <button type="button" className="tnum h-7 w-11 rounded-sm text-center text-xs hover:bg-hover">
            <span className="sr-only">{t('zoom.label', 'Zoom')} </span>
            <Percent camera={camera} />
          </button>
        }
      />
      <IconButton
        size="sm"
        icon={Plus}
        iconSize={14}
        label={t('zoom.in', 'Zoom in')}
        shortcut="⌘+"
        onClick={() => camera.zoomTo(zoomStep(camera.zoom, 1))}
      />
    </div>
  )
}
