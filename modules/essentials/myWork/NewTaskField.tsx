import { Plus } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { newTask } from '~/shared/flow/tasks/tasks'
import { useTaskChanges } from '~/shared/flow/tasks/useTaskChanges'
import { Button } from '~/shared/ui/Button'
import { shortDay } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'
import { DueDay } from './DueDay'

/** A task of one's own in one line, due today unless another day is picked. Enter adds it, and the next can follow. */
export function NewTaskField() {
  const { t, i18n } = useTranslation('essentials')
  const today = useToday()
  const userId = useUserId()
  const { create } = useTaskChanges()
  const [title, setTitle] = useState('')
  /** Undefined until the person picks one. */
  const [pickedDay, setPickedDay] = useState<string | null>()
  const field = useRef<HTMLInputElement>(null)
  const [params, setParams] = useSearchParams()
  const isAsked = params.has('new')
  const day = pickedDay === undefined ? today : pickedDay
  const words = day === today ? t('common:today', 'Today') : day ? shortDay(day, i18n.language, today) : undefined
  const draft = newTask('draft', { title: t('myWork.newTitle', 'New Task'), due_date: day })

  // "New Task" leads here from anywhere, also twice in a row.
  useEffect(() => {
    if (!isAsked) return
    field.current?.focus()
    setParams({}, { replace: true })
  }, [isAsked, setParams])

  const add = () => {
    if (!title.trim()) return field.current?.focus()
    const task = newTask(crypto.randomUUID(), { title: title.trim(), due_date: day, assigned_to: userId })
    // What could not be created is there to be added again, unless the next one is being written.
    create.mutate(task, { onError: () => setTitle((now) => now || task.title) })
    setTitle('')
  }

  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        add()
      }}
      className="mb-6 flex min-h-10 flex-wrap items-center gap-3 rounded-md border border-input/70 bg-card py-1 ps-3 pe-1.5 shadow-xs focus-within:border-primary focus-within:outline-2 focus-within:outline-primary/25"
    >
      <Plus size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
      <input
        ref={field}
        value={title}
        onChange={(event) => setTitle(event.target.value)}
        aria-label={t('myWork.newTitle', 'New Task')}
        placeholder={t('myWork.placeholder', 'What needs to be done?')}
        autoComplete="off"
        className="h-7 min-w-40 flex-1 bg-transparent max-sm:basis-[calc(100%-2.5rem)] text-sm outline-none pointer-coarse:text-lg"
      />
      <DueDay task={draft} words={words} onChange={setPickedDay} />
      <span className="max-sm:ms-auto">
        <Button type="submit" variant="primary" size="sm">
          {t('myWork.add', 'Add task')}
        </Button>
      </span>
    </form>
  )
}
