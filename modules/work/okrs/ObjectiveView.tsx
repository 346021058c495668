import { useQuery } from '@tanstack/react-query'
import { ChevronRight, SearchX, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EditableTitle } from '~/modules/work/services/EditableTitle'
import { HealthChoice } from '~/modules/work/services/HealthChoice'
import { objectiveStatuses } from '~/modules/work/services/okrs'
import { objectiveQuery, type Objective } from '~/modules/work/services/okrsData'
import { useOkrChanges } from '~/modules/work/services/useOkrChanges'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { CountBadge } from '~/shared/ui/CountBadge'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { BackLink } from './BackLink'

type Props = { objectiveId: string; onBack: () => void; onSelectKR: (krId: string) => void }

/** One goal, how it is going, and how one knows. */
export function ObjectiveView({ objectiveId, onBack, onSelectKR }: Props) {
  const { t } = useTranslation('work')
  const query = useQuery(objectiveQuery(objectiveId))
  return (
    <>
      <BackLink label={t('okrs.all', 'All objectives')} onBack={onBack} />
      <QueryView query={query} errorTitle={t('okrs.failedObjective', 'The objective could not be loaded')}>
        {(objective) =>
          objective ? (
            <div className="grid max-w-read gap-6">
              <ObjectiveHead objective={objective} onGone={onBack} />
              <KeyResults objective={objective} onSelect={onSelectKR} />
            </div>
          ) : (
            <EmptyState icon={SearchX} title={t('okrs.objectiveGone', 'This objective no longer exists')} />
          )
        }
      </QueryView>
    </>
  )
}

function ObjectiveHead({ objective, onGone }: { objective: Objective; onGone: () => void }) {
  const { t } = useTranslation('work')
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const { saveObjective, removeObjective } = useOkrChanges()
  const { id, title, health, status, kr_count } = objective
  const statuses = objectiveStatuses.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))

  async function remove() {
    const isSure = await askToConfirm({
      title: t('okrs.deleteTitle', 'Delete {{title}}?', { title }),
      text:
        kr_count > 0
          ? t('okrs.deleteText', '{{count}} key results are deleted too.', {
              count: kr_count,
              defaultValue_one: '1 key result is deleted too.',
            })
          : t('okrs.deleteAlone', 'It has no key results.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) removeObjective.mutate(id, { onSuccess: onGone })
  }

  return (
    <header>
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <EditableTitle
            label={t('okrs.one', 'Objective')}
            title={title}
            save={canEdit ? (next) => saveObjective.mutateAsync({ id, values: { title: next } }) : undefined}
          />
        </div>
        {canEdit && (
          <MoreMenu
            entries={[
              {
                label: t('okrs.delete', 'Delete objective'),
                icon: Trash2,
                danger: true,
                onSelect: () => void remove(),
              },
            ]}
          />
        )}
      </div>
      <div className="mt-2 flex flex-wrap items-center gap-2">
        <HealthChoice
          of={title}
          health={health}
          onChange={canEdit ? (next) => saveObjective.mutate({ id, values: { health: next } }) : undefined}
        />
        <DropdownSelect
          align="start"
          label={t('status', 'Status')}
          options={
            statuses.some(({ value }) => value === status) ? statuses : [{ value: status, label: status }, ...statuses]
          }
          disabled={!canEdit}
          value={status}
          onChange={(next) => saveObjective.mutate({ id, values: { status: next } })}
        />
      </div>
    </header>
  )
}

function KeyResults({ objective, onSelect }: { objective: Objective; onSelect: (id: string) => void }) {
  const { t } = useTranslation('work')
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const { saveKeyResult, removeKeyResult, addKeyResult } = useOkrChanges()
  const [title, setTitle] = useState('')
  const { key_results } = objective

  function add() {
    if (!title.trim() || addKeyResult.isPending) return
    const values = { id: crypto.randomUUID(), objective_id: objective.id, title: title.trim() }
    addKeyResult.mutate(values, { onSuccess: () => setTitle('') })
  }
  async function remove({ id, title: words }: Objective['key_results'][number]) {
    const isSure = await askToConfirm({
      title: t('okrs.deleteTitle', 'Delete {{title}}?', { title: words }),
      text: t('okrs.deleteKeyResultText', 'Its projects stay, without this goal.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) removeKeyResult.mutate(id)
  }

  return (
    <section>
      <h2 className="flex items-baseline gap-2 border-b pb-2 text-sm font-semibold">
        {t('okrs.keyResults', 'Key results')}
        <CountBadge count={key_results.length} />
      </h2>
      <ul>
        {key_results.map((keyResult) => (
          <li key={keyResult.id} className="flex min-h-12 items-center gap-3 border-b">
            <button
              type="button"
              onClick={() => onSelect(keyResult.id)}
              className="flex min-w-0 flex-1 items-center gap-2 py-2 text-start text-sm hover:underline"
            >
              <span className="min-w-0 flex-1 wrap-anywhere">{keyResult.title}</span>
              <ChevronRight size={14} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
            </button>
            <span className="flex w-20 shrink-0">
              <HealthChoice
                of={keyResult.title}
                health={keyResult.health}
                onChange={
                  canEdit ? (health) => saveKeyResult.mutate({ id: keyResult.id, values: { health } }) : undefined
                }
              />
            </span>
            {canEdit && (
              <IconButton
                icon={Trash2}
                size="sm"
                label={t('okrs.deleteKeyResult', 'Delete key result')}
                onClick={() => void remove(keyResult)}
              />
            )}
          </li>
        ))}
      </ul>
      {canEdit && (
        <form
          className="mt-3 flex items-end gap-2"
          onSubmit={(event) => {
            event.preventDefault()
            add()
          }}
        >
          <div className="min-w-0 flex-1">
            <TextField
              hideLabel
              autoComplete="off"
              label={t('okrs.addKeyResult', 'Add key result')}
              placeholder={t('okrs.howToKnow', 'How will you know?')}
              value={title}
              onChange={setTitle}
            />
          </div>
          <Button type="submit" loading={addKeyResult.isPending}>
            {t('okrs.addKeyResult', 'Add key result')}
          </Button>
        </form>
      )}
    </section>
  )
}
