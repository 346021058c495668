/*
 * Shows the short form of the setup checklist on Home, with buttons to fold and to close it. The
 * outer component looks only at the stored state of the membership and decides whether anything is
 * mounted. The inner one loads the checklist, and passes folding, closing and undoing to the
 * change function of useSetupChecklist.
 */
import { ChevronDown, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { normalizeSetupChecklistState } from './setupChecklist'
import { SetupScore, SetupSteps } from './SetupSteps'
import { useSetupChecklist } from './useSetupChecklist'

/** The first steps on Home, until they are done or the person closes them. */
export function HomeChecklist() {
  const { currentMembership } = useCurrentWorkspace()
  // This early return is the reason for two components: hooks may not be called conditionally, so
  // useSetupChecklist sits in OpenChecklist and does not run for a dismissed checklist or without
  // a membership.
  if (!currentMembership || normalizeSetupChecklistState(currentMembership.setup_checklist).dismissed) return null
  return <OpenChecklist />
}

function OpenChecklist() {
  const { t } = useTranslation('help')
  const navigate = useNavigate()
  const { title, readiness, progress, state, change } = useSetupChecklist()
  // A healthy setup hides the checklist without marking it as dismissed, so it would show again if
  // a check became incomplete.
  if (readiness.state === 'loading' || readiness.state === 'healthy') return null
  const close = () => {
    // The close button goes away with the checklist, so the toast carries the way back: its undo
    // calls the same change with the opposite value.
    change({ dismissed: true })
    showToast({
      title: t('common:home.checklist.closed', 'The checklist is under Help now'),
      action: { label: t('common:undo', 'Undo'), onClick: () => change({ dismissed: false }) },
    })
  }
  // Folding takes away only the steps. The title and the score stay in view.
  return (
    <section aria-label={title} className="mt-5 rounded-lg border bg-card px-4 pt-2 pb-3 [--ground:hsl(var(--card))]">
      <header className="flex h-9 items-center gap-1">
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{title}</h2>
        <span
          className={classes('flex transition-transform duration-base', state.collapsed && '-rotate-90 rtl:rotate-90')}
        >
          <IconButton
            icon={ChevronDown}
            size="sm"
            label={
              state.collapsed
                ? t('common:home.checklist.unfold', 'Show the steps')
                : t('common:home.checklist.fold', 'Hide the steps')
            }
            aria-expanded={!state.collapsed}
            onClick={() => change({ collapsed: !state.collapsed })}
          />
        </span>
        <IconButton
          icon={X}
          size="sm"
          label={t('common:home.checklist.close', 'Close the checklist')}
          onClick={close}
        />
      </header>
      <SetupScore readiness={readiness} />
      {!state.collapsed && (
        <div className="mt-2">
          <SetupSteps isShort readiness={readiness} progress={progress} onOpen={(href) => void navigate(href)} />
        </div>
      )}
    </section>
  )
}
