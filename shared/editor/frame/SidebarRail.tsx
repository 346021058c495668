import { SlidersHorizontal } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import type { EditorPanel } from './editorPanel'

type Props = {
  panels: EditorPanel[]
  current?: string
  onSelect: (id: string) => void
  /** Opens the properties where there is no room to show them always. */
  onInspect?: () => void
}

export const NoticeDot = () => (
  <span aria-hidden className="absolute -end-1 -top-1 size-2 rounded-full bg-red ring-2 ring-frame" />
)

export function SidebarRail({ panels, current, onSelect, onInspect }: Props) {
  const { t } = useTranslation('editor')
  const inspectorWords = t('inspector.label', 'Properties')
  return (
    <nav
      aria-label={t('panels.label', 'Panels')}
      className="on-ink hidden w-rail shrink-0 flex-col items-center gap-1 pt-1 md:flex"
    >
      {panels.map(({ id, icon: Icon, label, notice, Content }) => {
        const own = t(label.key, label.english)
        const name = notice ? `${own}: ${t(notice.key, notice.english)}` : own
        return (
          <Tooltip key={id} text={name} side="end">
            <button
              type="button"
              data-testid={`sidebar-panel-${id}`}
              aria-label={name}
              aria-pressed={id === current}
              // Its code is there by the time of the click.
              onPointerEnter={Content.preload}
              onFocus={Content.preload}
              onClick={() => onSelect(id)}
              className={classes(
                'flex size-9 items-center justify-center rounded-md',
                id === current
                  ? 'bg-primary-soft text-primary-text'
                  : 'text-muted-foreground hover:bg-hover hover:text-foreground',
              )}
            >
              <span className="relative">
                <Icon size={18} aria-hidden />
                {notice && <NoticeDot />}
              </span>
            </button>
          </Tooltip>
        )
      })}
      {onInspect && (
        <Tooltip text={inspectorWords} side="end">
          <button
            type="button"
            aria-label={inspectorWords}
            onClick={onInspect}
            className="flex size-9 items-center justify-center rounded-md text-muted-foreground hover:bg-hover hover:text-foreground lg:hidden"
          >
            <SlidersHorizontal size={18} aria-hidden />
          </button>
        </Tooltip>
      )}
    </nav>
  )
}
