import { Plus, X } from 'lucide-react'
import { goalUnits } from '~/modules/people/services/goalUnits'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import type { KeyResult, Objective } from './selfReport'

type Props = { goals: Objective[]; onChange: (goals: Objective[]) => void }

/** Goals with what they are measured by, suggested or written by hand. */
export function Goals({ goals, onChange }: Props) {
  const { t } = useTranslation('time')
  const unitOptions = useTextOptions(goalUnits)
  const change = (index: number, goal: Partial<Objective>) =>
    onChange(goals.map((one, at) => (at === index ? { ...one, ...goal } : one)))
  const changeResult = (index: number, at: number, result: Partial<KeyResult>) =>
    change(index, {
      keyResults: goals[index]?.keyResults.map((one, place) => (place === at ? { ...one, ...result } : one)),
    })
  return (
    <div className="grid gap-4">
      {goals.map((goal, index) => (
        // They have no name of their own while they are written.
        // oxlint-disable-next-line react/no-array-index-key
        <div key={index} className="grid gap-3 rounded-lg border p-4">
          <div className="flex items-end gap-2">
            <TextField
              label={t('goal', 'Goal')}
              maxLength={140}
              value={goal.objective}
              onChange={(objective) => change(index, { objective })}
            />
            <IconButton
              icon={X}
              label={t('removeGoal', 'Remove goal')}
              onClick={() => onChange(goals.toSpliced(index, 1))}
            />
          </div>
          {goal.keyResults.map((result, at) => (
            // oxlint-disable-next-line react/no-array-index-key
            <div key={at} className="flex flex-wrap items-center gap-2">
              <span className="min-w-40 flex-1">
                <TextField
                  hideLabel
                  label={t('measure', 'Measured by')}
                  placeholder={t('measure', 'Measured by')}
                  maxLength={140}
                  value={result.title}
                  onChange={(title) => changeResult(index, at, { title })}
                />
              </span>
              <span className="w-20">
                <NumberField
                  hideLabel
                  min={1}
                  label={t('aim', 'Target')}
                  value={result.target}
                  onChange={(target) => changeResult(index, at, { target: target ?? 1 })}
                />
              </span>
              <span className="w-28">
                <Select
                  hideLabel
                  label={t('unitLabel', 'Unit')}
                  options={unitOptions}
                  value={result.unit as keyof typeof goalUnits}
                  onChange={(unit) => changeResult(index, at, { unit })}
                />
              </span>
              <IconButton
                icon={X}
                label={t('removeMeasure', 'Remove measure')}
                onClick={() => change(index, { keyResults: goal.keyResults.toSpliced(at, 1) })}
              />
            </div>
          ))}
          <span>
            <Button
              size="xs"
              variant="ghost"
              icon={Plus}
              onClick={() =>
                change(index, { keyResults: [...goal.keyResults, { title: '', target: 1, unit: 'count' }] })
              }
            >
              {t('addMeasure', 'Add measure')}
            </Button>
          </span>
        </div>
      ))}
      <span>
        <Button icon={Plus} onClick={() => onChange([...goals, { objective: '', description: '', keyResults: [] }])}>
          {t('addGoal', 'Add goal')}
        </Button>
      </span>
    </div>
  )
}
