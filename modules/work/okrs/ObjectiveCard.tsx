import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { HealthBadge } from '~/modules/work/services/HealthChoice'
import { objectiveStatuses } from '~/modules/work/services/okrs'
import type { Objective } from '~/modules/work/services/okrsData'
import { Tag } from '~/shared/ui/Tag'

type Shown = Pick<Objective, 'title' | 'health' | 'status'> &
  Partial<Pick<Objective, 'kr_count' | 'linked_projects_count' | 'key_results'>>

/** A goal in the list of its quarter. */
export function ObjectiveCard({ objective, onClick }: { objective: Shown; onClick: () => void }) {
  const { t } = useTranslation('work')
  const { title, health, status, kr_count = 0, linked_projects_count = 0, key_results = [] } = objective
  const inDanger = key_results.filter((one) => one.health !== null && one.health !== 'on_track').length
  const known = objectiveStatuses.find(({ value }) => value === status)
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex w-full flex-col gap-3 rounded-lg border bg-card p-4 text-start shadow-xs hover:bg-hover"
    >
      <span className="flex w-full items-start gap-2">
        <span className="line-clamp-2 min-w-0 flex-1 text-base font-semibold">{title}</span>
        <ChevronRight size={16} className="mt-0.5 shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
      </span>
      <span className="mt-auto flex flex-wrap items-center gap-1.5">
        <HealthBadge health={health} />
        <Tag>{t('okrs.krCount', '{{count}} KRs', { count: kr_count, defaultValue_one: '1 KR' })}</Tag>
        {inDanger > 0 && <Tag color="amber">{t('okrs.inDanger', '{{number}} not on track', { number: inDanger })}</Tag>}
        {linked_projects_count > 0 && (
          <Tag>
            {t('okrs.projectCount', '{{count}} projects', {
              count: linked_projects_count,
              defaultValue_one: '1 project',
            })}
          </Tag>
        )}
        {status !== 'active' && (
          <Tag color={status === 'completed' ? 'green' : undefined}>
            {known ? t(known.label.key, known.label.english) : status}
          </Tag>
        )}
      </span>
    </button>
  )
}
