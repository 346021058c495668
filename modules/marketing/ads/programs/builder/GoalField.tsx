/*
 * Offers the known objectives in a select and writes the pick to the draft as the primary
 * objective. If the stored value is not in programObjectives, the find gives undefined and the
 * select gets no value, rather than one it has no option for.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { programObjectives } from '~/packages/core/marketing/programs/adProgramSpec'
import { Select } from '~/shared/ui/Select'
import { objectiveNames } from '~/modules/marketing/ads/programs/programs'
import type { StepProps } from './stepProps'

/** What the program is for. */
export function GoalField({ draft: { spec, change } }: Pick<StepProps, 'draft'>) {
  const { t } = useTranslation('adPrograms')
  return (
    <Select
      label={t('budget.goal', 'Goal')}
      value={programObjectives.find((one) => one === spec.objective.primary)}
      onChange={(primary) => change({ objective: { primary } })}
      options={programObjectives.map((value) => ({
        value,
        label: t(objectiveNames[value].key, objectiveNames[value].english),
      }))}
    />
  )
}
