import { ListTodo, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { TaskDialog } from './TaskDialog'
import { TaskList } from './TaskList'
import { useEditedTask } from './useEditedTask'
import { useMailTasks } from './useMailTasks'

const mostDone = 100

/** All that the person has to do about their mail. */
export function TasksScreen() {
  const { t } = useTranslation('comms')
  const query = useMailTasks()
  const { edited, add, edit, close } = useEditedTask(query.data ?? [])
  const addButton = (
    <Button variant="primary" icon={Plus} onClick={() => add()}>
      {t('tasks.add', 'Add task')}
    </Button>
  )
  return (
    <Page
      title={t('tasks.tasks', 'My tasks')}
      path={<BackToList href="/intelligence/mail" />}
      ground="sheet"
      width="page"
      actions={addButton}
    >
      <QueryView
        query={query}
        errorTitle={t('tasks.notLoaded', 'Your tasks could not be loaded')}
        empty={
          <EmptyState
            icon={ListTodo}
            title={t('tasks.none', 'Nothing to do')}
            text={t('tasks.noneText', 'Tasks that you write here or beside an email are seen by nobody else.')}
          />
        }
      >
        {(tasks) => <TaskList tasks={tasks} mostDone={mostDone} onEdit={edit} />}
      </QueryView>
      {edited && <TaskDialog {...edited} onClose={close} />}
    </Page>
  )
}
