/*
 * Lists the current user's own goals in a card, each with a button that marks it as reached or
 * takes that back. The goals come from ownGoalsQuery, and all rows share one mutation, so a click
 * only decides which goal is handed to it.
 */
import { useQuery } from '@tanstack/react-query'
import { GoalText, useReachGoal } from '~/modules/people/onboarding/employee/GoalText'
import { ownGoalsQuery } from '~/modules/people/onboarding/onboardingData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'

/** What the person is to reach, in My HR. */
export function OwnGoals() {
  const { t } = useTranslation('journeys')
  // Until the first answer arrives the list is empty, and the card is absent instead of standing
  // there with a zero.
  const { data: goals = [] } = useQuery(ownGoalsQuery(useWorkspaceId(), useUserId()))
  // There is one mutation for all rows. Its variables hold the goal last handed over, which is how
  // only the clicked button shows that it is loading.
  const reach = useReachGoal()
  if (goals.length === 0) return null
  return (
    <Card title={t('goal.own', 'My goals')} count={goals.length}>
      <ul className="divide-y border-t">
        {goals.map((goal) => (
          <li key={goal.id} className="flex items-start gap-3 px-4 py-3 text-sm">
            <GoalText goal={goal} />
            <Button
              size="sm"
              loading={reach.isPending && reach.variables.id === goal.id}
              onClick={() => reach.mutate(goal)}
            >
              {goal.status === 'completed' ? t('goal.reopen', 'Not reached yet') : t('goal.reach', 'Mark as reached')}
            </Button>
          </li>
        ))}
      </ul>
    </Card>
  )
}
