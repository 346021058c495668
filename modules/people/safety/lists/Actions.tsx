/*
 * Lists the safety actions of the workspace in a table and lets the user add, edit, finish, reopen
 * and delete them. SafetyList gets the query and the columns, while clicks on rows, menu entries
 * and the add button set one shared state that decides which dialog is shown. Reopening and
 * deleting write to the table straight from the menu; finishing goes through a dialog of its own.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, ListTodo, RotateCcw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ActionBadge } from '~/modules/people/safety/ActionBadge'
import { ActionDialog } from '~/modules/people/safety/dialogs/ActionDialog'
import { FinishAction } from '~/modules/people/safety/dialogs/FinishAction'
import { severities } from '~/modules/people/safety/safety'
import { actionsQuery, type SafetyAction } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Day } from '~/shared/ui/Day'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { RowButton } from '~/shared/ui/RowButton'
import { SafetyList } from './SafetyList'
import { SeverityTag } from './SeverityTag'

/** What is done about what was found. */
export function Actions() {
  const { t } = useTranslation('safety')
  // Undefined means no dialog. An empty object opens ActionDialog without an action, for a new
  // one; edit opens it with that action, and finish opens FinishAction. Each setter replaces the
  // whole object, so edit and finish are not set together.
  const [opened, setOpened] = useState<{ edit?: SafetyAction; finish?: SafetyAction }>()
  const { change, remove } = useRows('plotvex_actions')
  // The incident wins when an action has both. With neither the result is undefined, which leaves
  // the cell empty and drops out of the joined detail line.
  const causeOf = ({ incident, inspection }: SafetyAction) => incident?.title ?? inspection?.title
  const until = ({ due_date }: SafetyAction) => due_date && <Day value={due_date} />
  const badge = (action: SafetyAction) => <ActionBadge action={action} />
  // The first entry follows the status: a done action can be opened again, and one with another
  // status can be marked as done.
  const menuOf = (action: SafetyAction): MenuEntry[] => [
    action.status === 'done'
      ? {
          label: t('action.reopen', 'Open again'),
          icon: RotateCcw,
          // Writes the status directly, whereas marking as done first opens FinishAction.
          onSelect: () => change.mutate({ id: action.id, changes: { status: 'open' } }),
        }
      : { label: t('action.finish', 'Mark as done'), icon: Check, onSelect: () => setOpened({ finish: action }) },
    'line',
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove.mutate(action.id) },
  ]
  // The useQuery call inside the props below is still a hook. It runs on each render because this
  // JSX stands behind no condition, and it must stay that way to keep the order of hooks.
  return (
    <>
      <SafetyList
        label={t('actions', 'Actions')}
        query={useQuery(actionsQuery(useWorkspaceId()))}
        add={{ label: t('action.new', 'New Action'), onClick: () => setOpened({}) }}
        empty={{
          icon: ListTodo,
          title: t('action.empty', 'No actions yet'),
          text: t('action.use', 'Say who puts right what an inspection or an incident has shown'),
        }}
        nameOf={({ title }) => title}
        menuOf={menuOf}
        columns={[
          {
            id: 'name',
            label: t('action.what', 'What needs to be done'),
            width: 220,
            grow: 2,
            sortBy: ({ title }) => title,
            cell: (action) => <RowButton onClick={() => setOpened({ edit: action })}>{action.title}</RowButton>,
          },
          {
            id: 'status',
            label: t('common:column.status', 'Status'),
            width: 110,
            stays: true,
            // Open actions give 0 and done ones 1, so ascending order puts what is still to do
            // first.
            sortBy: ({ status }) => Number(status === 'done'),
            cell: badge,
          },
          {
            id: 'until',
            label: t('action.until', 'Due date'),
            width: 100,
            stays: true,
            sortBy: ({ due_date }) => due_date,
            cell: until,
          },
          {
            id: 'person',
            label: t('action.who', 'Assigned to'),
            width: 160,
            cell: ({ assigned_to }) => assigned_to && <Person id={assigned_to} />,
          },
          {
            id: 'priority',
            label: t('action.priority', 'Priority'),
            width: 100,
            // Sorts by the place of the key in severities and not by the alphabet, so the order of
            // that object matters. An unknown priority gives -1 and comes before the known ones,
            // while SeverityTag shows nothing for it.
            sortBy: ({ priority }) => Object.keys(severities).indexOf(priority),
            cell: ({ priority }) => <SeverityTag severity={priority} />,
          },
          {
            id: 'site',
            label: t('site.one', 'Site'),
            width: 140,
            sortBy: ({ site }) => site?.name,
            cell: ({ site }) => site?.name,
          },
          { id: 'cause', label: t('action.cause', 'Because of'), width: 180, sortBy: causeOf, cell: causeOf },
        ]}
        listRow={(action) => ({
          // Opens the same editing dialog as the title in the table. In the detail below, a cause
          // “Loose rail” at the site “Yard” reads “Loose rail · Yard”, and without a cause just
          // “Yard”.
          onOpen: () => setOpened({ edit: action }),
          title: action.title,
          end: until(action),
          detail: [causeOf(action), action.site?.name].filter(Boolean).join(' · '),
          badge: badge(action),
        })}
      />
      {opened?.finish ? (
        <FinishAction action={opened.finish} onClose={() => setOpened(undefined)} />
      ) : (
        opened && <ActionDialog edited={opened.edit} onClose={() => setOpened(undefined)} />
      )}
    </>
  )
}
