/*
 * Draws the upright row of icon buttons that open panels. It keeps no state: the panel given as
 * `current` is marked as pressed, and each click just reports its id. Clicking the pressed one
 * reports it as well, which lets the parent close it.
 */
import { useTranslation } from 'react-i18next'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import type { Panel, PanelId } from './panels'

type Props = { panels: Panel[]; current?: PanelId; onSelect: (id: PanelId) => void }

export function SidebarRail({ panels, current, onSelect }: Props) {
  const { t } = useTranslation('editor')
  return (
    <nav
      aria-label={t('panels.label', 'Panels')}
      className="on-ink hidden w-rail shrink-0 flex-col items-center gap-1 pt-1 md:flex"
    >
      {panels.map(({ id, icon: Icon, label }) => {
        // The buttons show only an icon, so the translated name serves both as the tooltip and as
        // the label for screen readers.
        const name = t(label.key, label.english)
        return (
          <Tooltip key={id} text={name} side="end">
            <button
              type="button"
              data-testid={`sidebar-panel-${id}`}
              aria-label={name}
              aria-pressed={id === current}
              onClick={() => onSelect(id)}
              className={classes(
                'flex size-9 items-center justify-center rounded-md',
                id === current
                  ? 'bg-primary-soft text-primary-text'
                  : 'text-muted-foreground hover:bg-hover hover:text-foreground',
              )}
            >
              <Icon size={18} aria-hidden />
            </button>
          </Tooltip>
        )
      })}
    </nav>
  )
}
