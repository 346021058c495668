import { useMutation, useQuery } from '@tanstack/react-query'
import { useId, useState } from 'react'
import { text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useRows } from '~/modules/people/services/useRows'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { Textarea } from '~/shared/ui/Textarea'
import { timeSince } from '~/shared/ui/times'
import { useNow } from '~/shared/ui/useNow'
import { Person } from '~/shared/people/Person'
import { notesQuery, type HandoverNote } from '~/modules/people/roster/rosterData'

const priorities = {
  low: text('roster:priority.low', 'Low'),
  normal: text('roster:priority.normal', 'Normal'),
  high: text('roster:priority.high', 'High'),
  urgent: text('roster:priority.urgent', 'Urgent'),
}
const colors: Record<string, string> = { low: 'neutral', normal: 'blue', high: 'orange', urgent: 'red' }
const categories = {
  general: text('roster:category.general', 'General'),
  safety: text('roster:category.safety', 'Safety'),
  equipment: text('roster:category.equipment', 'Equipment'),
  customer: text('roster:category.customer', 'Customer'),
}

/** What one shift tells the next. */
export function HandoverNotes() {
  const { t } = useTranslation('roster')
  const query = useQuery(notesQuery(useWorkspaceId()))
  const id = useId()
  return (
    <section aria-labelledby={id} className="min-w-0 rounded-lg border">
      <h2 id={id} className="border-b px-4 py-3 text-sm font-semibold">
        {t('handover', 'Handover notes')}
      </h2>
      <NewNote />
      <QueryView query={query} size="panel" errorTitle={t('notesFailed', 'The notes could not be loaded')}>
        {(notes) => (
          <ul className="divide-y border-t empty:hidden">
            {notes.map((note) => (
              <Note key={note.id} note={note} />
            ))}
          </ul>
        )}
      </QueryView>
    </section>
  )
}

function NewNote() {
  const { t } = useTranslation('roster')
  const { save } = useRows('workforce_handover_notes')
  const form = useForm({ note: '', category: 'general', priority: 'normal' }, ({ note }) => ({
    note: !note.trim() && t('noteless', 'Write what the next shift should know'),
  }))
  // Sent again after a lost answer, it stays one note.
  const [id, setId] = useState(() => crypto.randomUUID())
  const send = async () => {
    if (!form.check()) return
    const row = { id, ...form.values, note: form.values.note.trim() }
    await save.mutateAsync({ row, done: t('noteCreated', 'Handover note created') })
    form.reset()
    setId(crypto.randomUUID())
  }
  return (
    <div className="grid gap-2 p-4">
      <Textarea
        {...form.field('note')}
        hideLabel
        rows={2}
        label={t('note', 'Note for the next shift')}
        placeholder={t('note', 'Note for the next shift')}
      />
      <div className="flex gap-2 max-sm:grid max-sm:grid-cols-2">
        <Select
          {...form.field('category')}
          hideLabel
          size="sm"
          label={t('categoryLabel', 'Category')}
          options={useTextOptions(categories)}
        />
        <Select
          {...form.field('priority')}
          hideLabel
          size="sm"
          label={t('priorityLabel', 'Priority')}
          options={useTextOptions(priorities)}
        />
        <span className="flex-1 max-sm:hidden" />
        <Button size="sm" loading={save.isPending} onClick={() => send().catch(() => undefined)}>
          {t('leaveNote', 'Leave note')}
        </Button>
      </div>
    </div>
  )
}

function Note({ note }: { note: HandoverNote }) {
  const { t, i18n } = useTranslation('roster')
  const now = useNow()
  const refresh = useTableRefresh()
  const acknowledge = useMutation({
    mutationFn: async () => {
      await backendClient.rpc('acknowledge_handover', { p_note_id: note.id }).throwOnError()
    },
    onSuccess: () => {
      showToast({ title: t('noteSeen', 'Note acknowledged') })
      return refresh('workforce_handover_notes')
    },
    meta: { failureTitle: t('notSeen', 'The note could not be acknowledged') },
  })
  const wordsOf = (known: Record<string, { key: string; english: string }>, name: string) => {
    const words = known[name]
    return words ? t(words.key, words.english) : name
  }
  return (
    <li className="grid gap-2 px-4 py-3 text-sm">
      <p className="flex items-center gap-1.5 text-xs text-muted-foreground">
        <Tag color={colors[note.priority]}>{wordsOf(priorities, note.priority)}</Tag>
        <Tag>{wordsOf(categories, note.category)}</Tag>
        <span className="ms-auto">{timeSince(note.created_at, now, i18n.language)}</span>
      </p>
      <p className="whitespace-pre-wrap">{note.note}</p>
      <div className="flex items-center justify-between gap-2">
        <span className="min-w-0 text-xs text-muted-foreground">
          <Person id={note.created_by} size={20} />
        </span>
        {note.acknowledged_at ? (
          <Tag color="green">{t('acknowledged', 'Acknowledged')}</Tag>
        ) : (
          <Button size="sm" loading={acknowledge.isPending} onClick={() => acknowledge.mutate()}>
            {t('acknowledge', 'Acknowledge')}
          </Button>
        )}
      </div>
    </li>
  )
}
