import { colon } from '~/packages/core/languages/colon'
import { Ellipsis, SlidersHorizontal } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import type { EditorPanel } from './editorPanel'
import { useVisibleItemCount } from './useVisibleItemCount'

type Props = {
  panels: EditorPanel[]
  current?: string
  onSelect: (id: string) => void
  /** Opens the properties where there is no room to show them always. */
  onInspect?: () => void
}

/** Above the first entry and below the last one, and an entry with its gap. */
const [edge, buttonRoom] = [4, 40]

const railButton = (isOn: boolean) =>
  classes(
    'flex size-9 shrink-0 items-center justify-center rounded-md',
    isOn ? 'bg-primary-soft text-primary-text' : 'text-muted-foreground hover:bg-hover hover:text-foreground',
  )

export const NoticeDot = () => (
  <span aria-hidden className="absolute -end-1 -top-1 size-2 rounded-full bg-red ring-2 ring-frame" />
)

export function SidebarRail({ panels, current, onSelect, onInspect }: Props) {
  const { t } = useTranslation('editor')
  const inspectorWords = t('inspector.label', 'Properties')
  const isWide = useMatchMedia('(min-width: 1024px)')
  const { containerRef, visibleCount, hasOverflow } = useVisibleItemCount(
    panels.length,
    onInspect && !isWide ? 2 * edge + buttonRoom : 2 * edge,
  )
  const hidden = panels.slice(visibleCount)
  const isMoreOpen = hidden.some(({ id }) => id === current)
  const moreWords = t('panels.more', 'More')
  return (
    <nav
      ref={containerRef}
      aria-label={t('panels.label', 'Panels')}
      className="on-ink hidden w-rail shrink-0 flex-col items-center gap-1 pt-1 md:flex"
    >
      {panels.slice(0, visibleCount).map(({ id, icon: Icon, label, notice, Content }, index) => {
        const own = t(label.key, label.english)
        const name = notice ? `${own}${colon()}${t(notice.key, notice.english)}` : own
        return (
          <Tooltip key={id} text={name} side="end">
            <button
              type="button"
              data-testid={`sidebar-panel-${id}`}
              data-tour={index === 0 ? 'editor-panels' : undefined}
              aria-label={name}
              aria-pressed={id === current}
              // Its code is there by the time of the click.
              onPointerEnter={Content.preload}
              onFocus={Content.preload}
              onClick={() => onSelect(id)}
              className={railButton(id === current)}
            >
              <span className="relative">
                <Icon size={18} aria-hidden />
                {notice && <NoticeDot />}
              </span>
            </button>
          </Tooltip>
        )
      })}
      {hasOverflow && (
        <DropdownMenu
          side="end"
          align="end"
          entries={hidden.map(({ id, icon, label, Content }) => ({
            label: t(label.key, label.english),
            icon,
            checked: id === current || undefined,
            onSelect: () => {
              Content.preload()
              onSelect(id)
            },
          }))}
          trigger={
            <button type="button" aria-label={moreWords} title={moreWords} className={railButton(isMoreOpen)}>
              <span className="relative">
                <Ellipsis size={18} aria-hidden />
                {hidden.some(({ notice }) => notice) && <NoticeDot />}
              </span>
            </button>
          }
        />
      )}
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
