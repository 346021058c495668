import { useQuery } from '@tanstack/react-query'
import { Check, ListTodo, RotateCcw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ActionDialog } from '~/modules/people/safety/dialogs/ActionDialog'
import { FinishAction } from '~/modules/people/safety/dialogs/FinishAction'
import { isLate } from '~/modules/people/safety/safety'
import { actionsQuery, type SafetyAction } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Day } from '~/shared/ui/Day'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useNow } from '~/shared/ui/useNow'
import { RowText, SafetyList } from './SafetyList'

/** What is done about what was found. */
export function Actions() {
  const { t } = useTranslation('safety')
  const now = useNow()
  const [opened, setOpened] = useState<{ edit?: SafetyAction; finish?: SafetyAction }>()
  const { change, remove } = useRows('plotvex_actions')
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
      >
        {(action) => {
          const { id, title, status, incident, inspection, site, assigned_to, due_date } = action
          const isDone = status === 'done'
          return (
            <>
              <RowText
                onOpen={() => setOpened({ edit: action })}
                title={title}
                text={[incident?.title ?? inspection?.title, site?.name].filter(Boolean).join(' · ')}
              />
              <span className="max-md:hidden">
                <Person id={assigned_to} />
              </span>
              <span className="text-muted-foreground max-sm:hidden">
                <Day value={due_date} />
              </span>
              <StatusBadge
                status={isDone ? 'completed' : isLate(action, now) ? 'overdue' : 'open'}
                {...(isDone && { variant: 'green', label: t('result.done', 'Done') })}
              />
              <span className="relative">
                <MoreMenu
                  name={title}
                  entries={[
                    isDone
                      ? {
                          label: t('action.reopen', 'Open again'),
                          icon: RotateCcw,
                          onSelect: () => change.mutate({ id, changes: { status: 'open' } }),
                        }
                      : {
                          label: t('action.finish', 'Mark as done'),
                          icon: Check,
                          onSelect: () => setOpened({ finish: action }),
                        },
                    'line',
                    {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => remove.mutate(id),
                    },
                  ]}
                />
              </span>
            </>
          )
        }}
      </SafetyList>
      {opened?.finish ? (
        <FinishAction action={opened.finish} onClose={() => setOpened(undefined)} />
      ) : (
        opened && <ActionDialog edited={opened.edit} onClose={() => setOpened(undefined)} />
      )}
    </>
  )
}
