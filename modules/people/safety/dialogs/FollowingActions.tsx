import { useQuery } from '@tanstack/react-query'
import { ActionBadge } from '~/modules/people/safety/ActionBadge'
import { actionsQuery, type SafetyAction } from '~/modules/people/safety/safetyData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Day } from '~/shared/ui/Day'

/** What is done about an incident or after an inspection, by whom and until when. */
export function FollowingActions({ isOfThis }: { isOfThis: (action: SafetyAction) => boolean }) {
  const { t } = useTranslation('safety')
  const { data } = useQuery(actionsQuery(useWorkspaceId()))
  const actions = data?.filter(isOfThis) ?? []
  if (actions.length === 0) return null
  return (
    <section aria-label={t('actions', 'Actions')}>
      <h3 className="mb-2 font-semibold">{t('actions', 'Actions')}</h3>
      <ul className="divide-y border-y">
        {actions.map((action) => (
          <li key={action.id} className="grid gap-1 py-2">
            <span className="flex items-center gap-3">
              <span className="min-w-0 flex-1 font-medium">{action.title}</span>
              <ActionBadge action={action} />
            </span>
            <span className="flex items-center justify-between gap-3 text-muted-foreground">
              {action.assigned_to ? <Person id={action.assigned_to} /> : <span />}
              {action.due_date && <Day value={action.due_date} />}
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}
