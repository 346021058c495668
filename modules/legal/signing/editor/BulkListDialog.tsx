import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { parseRecipientsCsv, type Recipient } from '~/modules/legal/signing/recipients/parseRecipientsCsv'
import { decodeText } from '~/packages/core/files/decodeText'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { IconButton } from '~/shared/ui/IconButton'
import { X } from 'lucide-react'

type Props = { recipients: Recipient[]; onSave: (recipients: Recipient[]) => void; onClose: () => void }

/** The people who each get an envelope of their own, from a file with names and addresses. */
export function BulkListDialog({ recipients, onSave, onClose }: Props) {
  const { t } = useTranslation('esignature')
  const [people, setPeople] = useState(recipients)
  const [errors, setErrors] = useState<string[]>([])

  const read = useMutation({
    mutationFn: async (file: File) => parseRecipientsCsv(decodeText(await file.arrayBuffer())),
    meta: { failureTitle: t('common:import.unreadable', 'This file could not be read') },
    onSuccess: (found) => {
      const known = new Set(people.map(({ email }) => email))
      // Nobody gets two copies.
      const added = found.valid.filter(({ email }) => !known.has(email) && known.add(email))
      setPeople([...people, ...added])
      setErrors(found.errors)
    },
  })
  return (
    <Dialog
      title={t('bulkTitle', 'Who gets a copy?')}
      text={t('bulkText', 'A CSV file with a name and an email address in each line.')}
      action={{
        label: t('save', 'Save'),
        onClick: () => {
          onSave(people)
          onClose()
        },
      }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <FileDrop
          hideLabel
          label={t('csvFile', 'CSV file')}
          accept=".csv,.tsv,.txt,text/csv"
          onFiles={([file]) => file && read.mutate(file)}
        />
        {errors.length > 0 && (
          <div role="alert" className="rounded-md bg-red-soft px-3 py-2 text-sm text-red-text">
            <p className="font-medium">
              {t('refusedLines', {
                count: errors.length,
                defaultValue_one: '{{count}} line was left out',
                defaultValue_other: '{{count}} lines were left out',
              })}
            </p>
            <ul className="mt-1 max-h-32 overflow-y-auto">
              {errors.map((error) => (
                <li key={error}>{error}</li>
              ))}
            </ul>
          </div>
        )}
        {people.length > 0 && (
          <section
            aria-label={t('onList', {
              count: people.length,
              defaultValue_one: '{{count}} person',
              defaultValue_other: '{{count}} people',
            })}
          >
            <h3 className="mb-1 text-sm font-semibold">
              {t('onList', {
                count: people.length,
                defaultValue_one: '{{count}} person',
                defaultValue_other: '{{count}} people',
              })}
            </h3>
            <ul className="max-h-60 divide-y overflow-y-auto rounded-md border">
              {people.map(({ id, name, email }) => (
                <li key={id} className="flex items-center gap-2 px-3 py-1.5 text-sm">
                  <span className="min-w-0 flex-1 truncate">{name}</span>
                  <span className="min-w-0 flex-1 truncate-name text-muted-foreground">{email}</span>
                  <IconButton
                    size="sm"
                    icon={X}
                    label={t('removeNamed', 'Remove {{name}}', { name })}
                    onClick={() => setPeople(people.filter((one) => one.id !== id))}
                  />
                </li>
              ))}
            </ul>
          </section>
        )}
      </div>
    </Dialog>
  )
}
