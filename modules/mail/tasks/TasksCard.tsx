import { useOpenMail } from '~/modules/mail/services/useOpenMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { TaskDialog } from './TaskDialog'
import { TaskList } from './TaskList'
import { useEditedTask } from './useEditedTask'
import { useMailTasks } from './useMailTasks'

/** The person's own tasks about their mail, which nobody else sees. */
export function TasksCard({ recordId: messageId }: PartProps) {
  const { t } = useTranslation('comms')
  const { conversation } = useOpenMail(messageId)
  const { data: tasks = [] } = useMailTasks()
  const { edited, add, edit, close } = useEditedTask(tasks)
  const onAdd = () => add({ title: conversation?.subject ?? '', linkedEmailId: messageId })
  return (
    <SideCard
      title={t('tasks.tasks', 'My tasks')}
      count={tasks.filter(({ completed }) => !completed).length || undefined}
      add={{ label: t('tasks.add', 'Add task'), onClick: onAdd }}
    >
      <TaskList tasks={tasks} mostDone={5} openId={messageId} onEdit={edit} />
      {edited && <TaskDialog {...edited} onClose={close} />}
    </SideCard>
  )
}
