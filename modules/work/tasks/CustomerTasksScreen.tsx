import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TaskPage } from '~/modules/work/services/TaskPage'
import { taskFilterList } from '~/modules/work/services/useTaskFilters'

const list = { ...taskFilterList, id: 'customer-tasks', href: '/customers/tasks', views: undefined }

/** What is to be done for customers. */
export function CustomerTasksScreen() {
  const { t } = useTranslation('work')
  return (
    <TaskPage
      title={t('title', 'Tasks')}
      list={list}
      scope="customers"
      use={t('customerTasksUse', 'Tasks of contacts, companies and deals appear here')}
    />
  )
}
