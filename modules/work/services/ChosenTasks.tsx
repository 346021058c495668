import { Trash2, UserRoundPlus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import type { useBlockSelection } from '~/shared/ui/useBlockSelection'
import { useProjectTaskChanges } from './useProjectTaskChanges'

type Props = {
  tasks: ProjectTask[]
  selection: ReturnType<typeof useBlockSelection>
  canEdit: boolean
  canDelete: boolean
}

/** What can be done with several tasks at once. */
export function ChosenTasks({ tasks, selection, canEdit, canDelete }: Props) {
  const { t } = useTranslation('work')
  const [isGiving, setGiving] = useState(false)
  return (
    <>
      <SelectionBar
        count={selection.selectionCount}
        onClear={selection.clearSelection}
        actions={[
          ...(canEdit ? [{ label: t('assign', 'Assign'), icon: UserRoundPlus, onSelect: () => setGiving(true) }] : []),
          ...(canDelete
            ? [
                {
                  label: t('common:delete', 'Delete'),
                  icon: Trash2,
                  onSelect: () => void selection.deleteSelected(),
                },
              ]
            : []),
        ]}
      />
      {isGiving && (
        <GiveTasks
          tasks={tasks.filter(({ id }) => selection.selectedBlockIds.has(id))}
          onDone={selection.clearSelection}
          onClose={() => setGiving(false)}
        />
      )}
    </>
  )
}

type GiveProps = { tasks: ProjectTask[]; onDone: () => void; onClose: () => void }

function GiveTasks({ tasks, onDone, onClose }: GiveProps) {
  const { t } = useTranslation('work')
  const people = useWorkspacePeople()
  const { assign } = useProjectTaskChanges()
  const [chosen, setChosen] = useState<string[]>([])
  const give = async () => {
    // One after the other: each tells whom it is for. The groups that help go on doing so.
    for (const { id, groups } of tasks) {
      // oxlint-disable-next-line no-await-in-loop
      await assign.mutateAsync({ id, userIds: chosen, groupIds: groups.map(({ group_id }) => group_id) })
    }
    onClose()
    onDone()
  }
  return (
    <Dialog
      size="sm"
      title={t('assignMany', {
        count: tasks.length,
        defaultValue_one: 'Assign {{count}} task',
        defaultValue_other: 'Assign {{count}} tasks',
      })}
      onClose={onClose}
      action={{
        label: t('assign', 'Assign'),
        // What could not be done is told by then.
        onClick: () => void give().catch(() => undefined),
        loading: assign.isPending,
        disabled: chosen.length === 0,
      }}
    >
      <PersonPicker
        multiple
        label={t('assignedTo', 'Assigned to')}
        people={people}
        value={chosen}
        onChange={setChosen}
      />
    </Dialog>
  )
}
