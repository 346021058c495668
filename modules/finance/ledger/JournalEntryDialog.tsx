import { useCallback, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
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
  const { currency } = useLedgerAmounts()
  const today = useToday()
  const [id] = useState(() => crypto.randomUUID())
  const [form, setForm] = useState(() => correction?.form ?? newEntryForm(today))
  const [files, setFiles] = useState<{ id: string; file: File }[]>([])
  const [isTried, setTried] = useState(false)
  const post = usePostEntry(onPosted)
  const change = (part: Partial<EntryForm>) => setForm((now) => ({ ...now, ...part }))
  const changeLines = useCallback(
    (next: (lines: FormLine[]) => FormLine[]) => setForm((now) => ({ ...now, lines: next(now.lines) })),
    [],
  )
  const entityId = correction?.entityId ?? selectedEntityId
  const company = entities.length > 1 ? entities.find((one) => one.id === entityId)?.entity_name : undefined
  const { debit, difference } = entrySums(form.lines, currency)
  const lacksAccount = form.lines.some((line) => !line.account_id && (line.debit || line.credit))

  const submit = () => {
    setTried(true)
    if (!form.date || lacksAccount || debit === 0 || difference > 0) return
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
        <DatePicker
          label={t('date', 'Date')}
          required
          value={form.date}
          onChange={(date) => change({ date })}
          problem={isTried && !form.date ? t('entry.noDay', 'Choose a day') : undefined}
        />
        <TextField
          label={t('reference', 'Reference')}
          placeholder={t('entry.numbered', 'Numbered by itself')}
          autoComplete="off"
          value={form.reference}
          onChange={(reference) => change({ reference })}
        />
        <TextField
          label={t('description', 'Description')}
          autoComplete="off"
          value={form.description}
          onChange={(description) => change({ description })}
        />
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
