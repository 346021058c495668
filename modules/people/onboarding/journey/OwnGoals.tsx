import { useQuery } from '@tanstack/react-query'
import { GoalText } from '~/modules/people/onboarding/employee/Goals'
import { ownGoalsQuery } from '~/modules/people/onboarding/onboardingData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Card } from '~/shared/ui/Card'

/** What the person is to reach, in My HR. */
export function OwnGoals() {
  const { t } = useTranslation('journeys')
  const { data: goals = [] } = useQuery(ownGoalsQuery(useWorkspaceId(), useUserId()))
  if (goals.length === 0) return null
  return (
    <Card title={t('goal.own', 'My goals')} count={goals.length}>
      <ul className="divide-y border-t">
        {goals.map((goal) => (
          <li key={goal.id} className="flex px-4 py-3 text-sm">
            <GoalText goal={goal} />
          </li>
        ))}
      </ul>
    </Card>
  )
}
