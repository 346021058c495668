import { useQuery } from '@tanstack/react-query'
import { Plus, Target } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { objectivesQuery, okrCyclesQuery } from '~/modules/work/services/okrsData'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { CycleSelector } from './CycleSelector'
import { NewObjectiveDialog } from './NewObjectiveDialog'
import { ObjectiveCard } from './ObjectiveCard'

type Props = {
  /** Undefined for the quarter that it is. */
  cycleId: string | undefined
  onCycle: (id: string) => void
  onSelectObjective: (id: string) => void
}

/** The goals of a quarter. */
export function ObjectiveList({ cycleId, onCycle, onSelectObjective }: Props) {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const cycles = useQuery(okrCyclesQuery(workspaceId))
  const shown = cycleId ?? cycles.data?.find(({ is_current }) => is_current)?.id ?? ''
  const objectives = useQuery(objectivesQuery(workspaceId, shown))
  const [isNew, setNew] = useState(false)
  const add = canEdit && shown && (
    <Button variant="primary" icon={Plus} onClick={() => setNew(true)}>
      {t('okrs.new', 'New Objective')}
    </Button>
  )
  return (
    <QueryView query={cycles} errorTitle={t('okrs.failed', 'The goals could not be loaded')}>
      {(quarters) => (
        <>
          <div className="mb-4 flex items-center gap-2">
            <CycleSelector cycles={quarters} selectedCycleId={shown} onSelect={onCycle} />
            <span className="flex-1" />
            {add}
          </div>
          <QueryView
            query={objectives}
            errorTitle={t('okrs.failed', 'The goals could not be loaded')}
            empty={
              <EmptyState
                icon={Target}
                title={t('okrs.empty', 'No goals for this quarter yet')}
                text={t('okrs.use', 'Write down what you want to reach, and how you will know')}
              />
            }
          >
            {(rows) => (
              <ul className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3">
                {rows.map((objective) => (
                  <li key={objective.id} className="flex">
                    <ObjectiveCard objective={objective} onClick={() => onSelectObjective(objective.id)} />
                  </li>
                ))}
              </ul>
            )}
          </QueryView>
          {isNew && <NewObjectiveDialog cycleId={shown} onClose={() => setNew(false)} onCreated={onSelectObjective} />}
        </>
      )}
    </QueryView>
  )
}
