import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { newTask } from '~/shared/flow/tasks/tasks'
import { useTaskChanges } from '~/shared/flow/tasks/useTaskChanges'
import type { NewRecordProps } from '~/shared/nav/feature'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { DatePicker } from '~/shared/ui/DatePicker'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'

/** A task of one's own, written down from any page. */
export function NewTaskDialog({ onClose, onCreated }: NewRecordProps) {
  const { t } = useTranslation('essentials')
  const today = useToday()
  const userId = useUserId()
  const { create } = useTaskChanges()
  const [title, setTitle] = useState('')
  const [day, setDay] = useState<string | null>(today)
  const [isTried, setTried] = useState(false)
  const isNameless = !title.trim()
  async function save(id: string) {
    await create.mutateAsync(newTask(id, { title: title.trim(), due_date: day, assigned_to: userId }))
    onCreated?.()
  }
  return (
    <CreateDialog
      title={t('myWork.newTitle', 'New Task')}
      action={t('myWork.create', 'Create task')}
      onCreate={(id) => {
        setTried(true)
        return isNameless ? undefined : save(id)
      }}
      onAnother={() => {
        setTitle('')
        setTried(false)
      }}
      onClose={onClose}
    >
      <div className="sm:col-span-2">
        <TextField
          required
          autoComplete="off"
          label={t('myWork.placeholder', 'What needs to be done?')}
          value={title}
          onChange={setTitle}
          problem={isTried && isNameless ? t('myWork.nameless', 'Write down what needs to be done') : undefined}
        />
      </div>
      <DatePicker label={t('myWork.dueDay', 'Due date')} value={day} onChange={setDay} />
    </CreateDialog>
  )
}
