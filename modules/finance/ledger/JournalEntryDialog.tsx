import { useCallback, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { EntryLines } from './EntryLines'
import { entrySums, newEntryForm, type EntryForm, type FormLine } from './entryForm'
import { usePostEntry } from './usePostEntry'

type Props = {
  /** What a corrected entry begins with, and whose files it takes over. */
  correction?: { form: EntryForm; entityId: string; filesFrom: string }
  onClose: () => void
  onPosted: (id: string) => void
}

/** An entry written by hand. It is posted once debit equals credit. */
export function JournalEntryDialog({ correction, onClose, onPosted }: Props) {
  const { t } = useTranslation('finance')
  const { selectedEntityId, entities } = useSelectedEntity()
  const currency = useBooksCurrency(correction?.entityId)
  const today = useToday()
  const [id] = useState(() => crypto.randomUUID())
  const [files, setFiles] = useState<{ id: string; file: File }[]>([])
  const control = useForm(
    () => correction?.form ?? newEntryForm(today),
    ({ date, lines }) => {
      const { debit, difference } = entrySums(lines, currency)
      const lacksAccount = lines.some((line) => !line.account_id && (line.debit || line.credit))
      return {
        date: !date && t('entry.noDay', 'Choose a day'),
        // The lines say themselves what they lack.
        lines: (lacksAccount || debit === 0 || difference > 0) && 'unfinished',
      }
    },
  )
  const { values: form, change, field, check, isTried } = control
  const post = usePostEntry(onPosted)
  const changeLines = useCallback(
    (next: (lines: FormLine[]) => FormLine[]) => change(({ lines }) => ({ lines: next(lines) })),
    [change],
  )
  const entityId = correction?.entityId ?? selectedEntityId
  const company = entities.length > 1 ? entities.find((one) => one.id === entityId)?.entity_name : undefined
  const submit = () => {
    if (!check()) return
    post.mutate({ id, form, entityId, files: files.map(({ file }) => file), filesFrom: correction?.filesFrom })
  }
  return (
    <Dialog
      size="xl"
      title={correction ? t('entry.correctTitle', 'Corrected Entry') : t('entry.new', 'New Entry')}
      text={company && t('entry.forCompany', 'In the books of {{company}}', { company })}
      action={{ label: t('entry.post', 'Post entry'), onClick: submit, loading: post.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-[10rem_12rem_1fr]">
        <DatePicker {...field('date')} label={t('date', 'Date')} required />
        <TextField
          {...field('reference')}
          label={t('reference', 'Reference')}
          placeholder={t('entry.numbered', 'Numbered automatically')}
        />
        <TextField {...field('description')} label={t('description', 'Description')} />
      </div>
      <div className="mt-5">
        <EntryLines lines={form.lines} currency={currency} isTried={isTried} onChange={changeLines} />
      </div>
      <div className="mt-5">
        <FileDrop
          label={t('entry.files', 'Receipts')}
          help={correction && t('entry.filesCome', 'The files of the former entry come along')}
          multiple
          uploads={files.map(({ id: fileId, file }) => ({ id: fileId, name: file.name }))}
          onFiles={(more) => setFiles([...files, ...more.map((file) => ({ id: crypto.randomUUID(), file }))])}
          onRemove={(removed) => setFiles(files.filter((one) => one.id !== removed))}
        />
      </div>
    </Dialog>
  )
}
