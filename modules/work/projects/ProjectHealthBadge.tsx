import { useTranslation } from 'react-i18next'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tooltip } from '~/shared/ui/Tooltip'
import { computeProjectHealth } from './projects'

/** How a project stands, with the reasons. */
export function ProjectHealthBadge({ tasks }: { tasks: ProjectTask[] }) {
  const { t } = useTranslation('work')
  const { label, variant, score, overdue, blocked, isSlower } = computeProjectHealth(tasks)
  const labels = {
    'On Track': t('health.onTrack', 'On Track'),
    'At Risk': t('health.atRisk', 'At Risk'),
    'Off Track': t('health.offTrack', 'Off Track'),
  }
  const reasons = [
    t('health.score', '{{score}} of 100', { score }),
    overdue > 0 && t('health.overdue', '{{count}} due or overdue', { count: overdue }),
    blocked > 0 && t('health.blocked', '{{count}} blocked', { count: blocked }),
    isSlower && t('health.slower', 'less done than the week before'),
  ].filter(Boolean)
  const tones = { success: 'green', warning: 'orange', destructive: 'red' } as const
  return (
    <Tooltip text={reasons.join(' · ')}>
      <button type="button" className="hidden rounded-full sm:block">
        <StatusBadge status={label} label={labels[label]} variant={tones[variant]} />
      </button>
    </Tooltip>
  )
}
