/*
 * Shows one goal with its details, its progress and the key results that can be edited in place,
 * and provides the mutation that marks a goal as reached. Both kinds of change go through a
 * backend call and then refresh the goals, so the new state comes back through the goal passed in
 * and no copy is kept here.
 */
import { useMutation } from '@tanstack/react-query'
import { goalShare, goalTypes } from '~/modules/people/onboarding/onboarding'
import type { Goal } from '~/modules/people/onboarding/onboardingData'
import { goalUnits } from '~/modules/people/services/goalUnits'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { NumberProperty } from '~/shared/records/properties'
import { Day } from '~/shared/ui/Day'
import { Progress } from '~/shared/ui/Progress'
import { PropertyList } from '~/shared/ui/PropertyList'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { MarkedText } from '~/shared/ui/MarkedText'

/** Saying that a goal is reached, or not yet. */
export function useReachGoal() {
  const { t } = useTranslation('journeys')
  const refresh = useTableRefresh()
  return useMutation({
    mutationFn: async ({ id, status }: Goal) => {
      // Works as a switch on the status of the goal passed in: a completed one is sent as not
      // reached, one with another status as reached. The caller must therefore pass the goal as it
      // is now, not as it should become.
      await backendClient.rpc('reach_goal', { p_goal_id: id, p_is_reached: status !== 'completed' }).throwOnError()
    },
    // Returns the promise, so the mutation counts as pending until the refresh has settled.
    onSuccess: () => refresh('employee_goals'),
    meta: { failureTitle: t('goal.failed', 'The goal could not be saved') },
  })
}

/** A goal with its target, its day and what it is measured by. */
export function GoalText({ goal }: { goal: Goal }) {
  const { t, i18n } = useTranslation('journeys')
  const { title, description, target_value, unit, due_date, status, results } = goal
  // Compared with null, not by truth, so a target of 0 is still shown. In English, 1500 with the
  // unit EUR gives "1,500 EUR"; without a unit only the number is left.
  const target = target_value !== null && [target_value.toLocaleString(i18n.language), unit].filter(Boolean).join(' ')
  // Undefined means that there is no share to show, and both the percentage and the bar are left
  // out. A share of 0 does show them, hence the comparisons with undefined. It is a fraction:
  // 0.334 is written as 33% in English.
  const share = goalShare(goal)
  // The stored type is treated as a known key only for the compiler. The annotation brings back
  // the chance that the lookup finds nothing, in which case the label is left out.
  const kind: Text | undefined = goalTypes[goal.goal_type as keyof typeof goalTypes]
  return (
    <div className="min-w-0 flex-1">
      <p className="flex flex-wrap items-center gap-2 font-medium">
        {title}
        {status === 'completed' && <StatusBadge status="completed" label={t('goal.reached', 'Reached')} />}
      </p>
      <p className="mt-0.5 flex flex-wrap gap-x-3 text-xs text-muted-foreground">
        {kind && <span>{t(kind.key, kind.english)}</span>}
        {target && <span className="tnum">{t('goal.targetIs', 'Target: {{target}}', { target })}</span>}
        {due_date && (
          <span>
            <MarkedText text={t('goal.dueOn', 'Due {{when}}')} values={{ when: <Day value={due_date} /> }} />
          </span>
        )}
        {share !== undefined && (
          <span className="tnum">
            {share.toLocaleString(i18n.language, { style: 'percent', maximumFractionDigits: 0 })}
          </span>
        )}
      </p>
      {description && <p className="mt-1 whitespace-pre-line">{description}</p>}
      {share !== undefined && (
        <div className="mt-2">
          <Progress value={share} label={title} />
        </div>
      )}
      {results.length > 0 && <KeyResults results={results} />}
    </div>
  )
}

/** How far each of them has come, changed in its place. */
function KeyResults({ results }: Pick<Goal, 'results'>) {
  const { t, i18n } = useTranslation('journeys')
  const refresh = useTableRefresh()
  // Saves one result at a time by its id. An emptied field arrives as null and is recorded as 0.
  // The refresh runs only after the call has succeeded, and a failure of either rejects the
  // promise given to the field.
  const save = async (p_id: string, value: number | null) => {
    await backendClient.rpc('record_key_result', { p_id, p_value: value ?? 0 }).throwOnError()
    await refresh('employee_goals')
  }
  return (
    <div className="mt-2">
      <PropertyList showsEmpty>
        {results.map(({ id, title, target_value, current_value, unit }) => {
          const counted = goalUnits[unit as keyof typeof goalUnits]
          // Formatted here because it becomes part of the unit behind the editable number: with a
          // target of 1000, "/ 1,000" and the unit follow the current value in English. Only the
          // current value can be changed.
          const target = target_value.toLocaleString(i18n.language)
          return (
            <NumberProperty
              key={id}
              label={title}
              min={0}
              decimals={2}
              unit={` / ${target} ${t(counted.key, counted.english)}`}
              value={current_value}
              save={(value) => save(id, value)}
            />
          )
        })}
      </PropertyList>
    </div>
  )
}
