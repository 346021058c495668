/*
 * Shows one journey as a row that links to its page, with a switch for automatic assignment and a
 * menu to assign or delete it. Progress comes from the workspace's onboarding query, narrowed to
 * this journey. Changes go through mutations that refresh the tables they touch, and the row is
 * redrawn from its props and the query, not from a local copy. Assigning happens in a dialog that
 * the row opens.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Trash2, UserRoundPlus } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { EmployeePicker } from '~/shared/people/EmployeePicker'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Dialog } from '~/shared/ui/Dialog'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import type { Option } from '~/shared/ui/options'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { onboardingQuery, type Journey } from './onboardingData'

/** A journey: whether everybody who is hired gets it, and how many are on it. */
export function JourneyRow({ journey }: { journey: Journey }) {
  const { t } = useTranslation('journeys')
  const refresh = useTableRefresh()
  // Rows in the same workspace ask with the same query, so they share one cached answer. Until it
  // arrives the list is empty and the count reads 0 of 0.
  const { data: given = [] } = useQuery(onboardingQuery(useWorkspaceId()))
  const [isGiving, setGiving] = useState(false)
  const own = given.filter(({ journey_id }) => journey_id === journey.id)
  // The switch shows journey.auto_assign, not the value just chosen, so it moves when refreshed
  // data comes in. It is disabled while the change is under way, which keeps a second click from
  // overlapping the first.
  const change = useMutation({
    mutationFn: (auto_assign: boolean) => changeRow('onboarding_journeys', journey.id, { auto_assign }),
    onSuccess: () => refresh('onboarding_journeys'),
    meta: { failureTitle: t('notSaved', 'The journey could not be changed') },
  })
  const remove = useMutation({
    mutationFn: () => deleteRow('onboarding_journeys', journey.id),
    // Both tables are refreshed, because the progress of those on the journey goes with it and
    // other views count it.
    onSuccess: () => refresh('onboarding_journeys', 'employee_onboarding'),
    meta: { failureTitle: t('notDeleted', 'The journey could not be deleted') },
  })
  // Deletes after an explicit yes; any other answer leaves the journey alone.
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete “{{name}}”?', { name: journey.name }),
      text: t('deleteText', 'Everybody’s progress on it is deleted, too. This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate()
  }
  // The link's pseudo-element stretches over the whole item, which is why the item is relative.
  // The switch and the menu sit in relative spans of their own to lie above it; without that, a
  // click on them would follow the link.
  return (
    <li className="relative flex items-center gap-4 py-3 ps-4 pe-3 text-sm md:ps-6 md:pe-5">
      <div className="min-w-0 flex-1">
        <Link
          to={`/hr/onboarding/${journey.id}`}
          className="ring-inset-focus block truncate font-medium after:absolute after:inset-0"
        >
          {journey.name}
        </Link>
        <p className="mt-0.5 truncate text-xs text-muted-foreground">
          {t('steps', {
            defaultValue_one: '{{count}} step',
            defaultValue_other: '{{count}} steps',
            count: journey.steps.length,
          })}
          {journey.description && ` · ${journey.description}`}
        </p>
      </div>
      <span className="tnum text-muted-foreground max-md:hidden">
        {t('completedOf', '{{done}} of {{total}} completed', {
          done: own.filter(({ status }) => status === 'completed').length,
          total: own.length,
        })}
      </span>
      <span className="relative max-sm:hidden">
        <Switch
          label={t('auto', 'For everybody who is hired')}
          value={journey.auto_assign}
          disabled={change.isPending}
          onChange={(isOn) => change.mutate(isOn)}
        />
      </span>
      <span className="relative">
        <MoreMenu
          name={journey.name}
          entries={[
            { label: t('give.open', 'Assign to somebody'), icon: UserRoundPlus, onSelect: () => setGiving(true) },
            'line',
            { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask() },
          ]}
        />
      </span>
      {isGiving && <GiveDialog journey={journey} onClose={() => setGiving(false)} />}
    </li>
  )
}

/**
 * Puts one chosen employee on the journey. It is mounted only while open, so every opening starts
 * without a person.
 */
function GiveDialog({ journey, onClose }: { journey: Journey; onClose: () => void }) {
  const { t } = useTranslation('journeys')
  const refresh = useTableRefresh()
  const [person, setPerson] = useState<Option | null>(null)
  const give = useMutation({
    mutationFn: async (employee_id: string) => {
      // The workspace is taken from the journey itself, so the new row belongs to the same one.
      const row = { workspace_id: journey.workspace_id, journey_id: journey.id, employee_id }
      // The pair of employee and journey is the conflict target, and duplicates are ignored:
      // giving a journey to somebody who already has it changes nothing in their row, so their
      // status is kept. The call still succeeds, and the toast appears as it does for a new
      // assignment.
      await backendClient
        .from('employee_onboarding')
        .upsert(row, { onConflict: 'employee_id,journey_id', ignoreDuplicates: true })
        .throwOnError()
    },
    onSuccess: async () => {
      showToast({ title: t('give.done', '{{name}} finds it in My HR', { name: person?.label }) })
      // The dialog stays open and its button loading until the refresh is done, after which the
      // count in the row can include the new person.
      await refresh('employee_onboarding')
      onClose()
    },
    meta: { failureTitle: t('give.failed', 'The journey could not be assigned') },
  })
  return (
    <Dialog
      size="sm"
      title={t('give.title', 'Assign “{{name}}” to somebody', { name: journey.name })}
      onClose={onClose}
      action={{
        label: t('give.action', 'Assign journey'),
        loading: give.isPending,
        disabled: !person,
        // The mutation gets the person's id alone; their label stays in state for the toast.
        onClick: () => person && give.mutate(person.value),
      }}
    >
      <EmployeePicker label={t('buddy.who', 'Employee')} value={person} onChange={setPerson} />
    </Dialog>
  )
}
