import { useQuery } from '@tanstack/react-query'
import { ListTodo, Plus, SearchX } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { projectsQuery } from '~/modules/work/services/projectsData'
import { useCommonStatuses } from '~/modules/work/services/TaskBoard'
import { TaskDialog, type TaskDraft } from '~/modules/work/services/TaskDialog'
import { TaskSheet } from '~/modules/work/services/TaskSheet'
import { TaskTable } from '~/modules/work/services/TaskTable'
import { taskFilterList, useTaskFilters } from '~/modules/work/services/useTaskFilters'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { projectTasksQuery, taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { ListBar } from '~/shared/records/ListBar'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'

const list = { ...taskFilterList, id: 'customer-tasks', href: '/customers/tasks', views: undefined }

/** What is to be done for customers. */
export function CustomerTasksScreen() {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const control = useRecordList(list)
  const [params, setParams] = useSearchParams()
  const [draft, setDraft] = useState<TaskDraft | 'new'>()
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const tasks = useQuery(projectTasksQuery(workspaceId, 'customers'))
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(workspaceId))
  const { data: projects = [] } = useQuery(projectsQuery(workspaceId))
  const { shown, options } = useTaskFilters(tasks.data, control, workflows, useCommonStatuses())
  const openId = params.get('task')
  const hrefOf = ({ id }: { id: string }) => {
    const next = new URLSearchParams(params)
    next.set('task', id)
    return `?${next}`
  }
  const close = () =>
    setParams((before) => {
      before.delete('task')
      return before
    })
  const add = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => setDraft('new')}>
      {t('new', 'New task')}
    </Button>
  )
  return (
    <Page title={t('title', 'Tasks')} ground="sheet" scrolls={false} actions={add}>
      <ListBar control={control} searchLabel={t('search', 'Search tasks')} options={options} />
      <QueryView
        query={tasks}
        errorTitle={t('failed', 'Tasks could not be loaded')}
        empty={
          <EmptyState
            icon={ListTodo}
            title={t('noCustomerTasks', 'No tasks')}
            text={t('customerTasksUse', 'Tasks of contacts, companies and deals stand here')}
            actions={add}
          />
        }
      >
        {() =>
          shown.length > 0 ? (
            <TaskTable {...{ tasks: shown, workflows, hrefOf, canEdit, control, projects }} />
          ) : (
            <EmptyState
              icon={SearchX}
              title={t('noMatch', 'No tasks match your search or filters')}
              actions={<Button onClick={control.clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
            />
          )
        }
      </QueryView>
      {openId && <TaskSheet id={openId} onClose={close} />}
      {draft && (
        <TaskDialog
          projectId={null}
          hasCustomer
          draft={draft === 'new' ? undefined : draft}
          onClose={() => setDraft(undefined)}
          onReopen={setDraft}
        />
      )}
    </Page>
  )
}
