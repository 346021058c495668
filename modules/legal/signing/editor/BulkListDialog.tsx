import { useMutation } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { parseRecipientsCsv, type Recipient } from '~/modules/legal/signing/recipients/parseRecipientsCsv'
import { decodeText } from '~/packages/core/files/decodeText'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { IconButton } from '~/shared/ui/IconButton'
import { Plus, X } from 'lucide-react'
import { TextField } from '~/shared/ui/TextField'
import { Button } from '~/shared/ui/Button'
import { useForm } from '~/shared/records/useForm'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'

type Props = { recipients: Recipient[]; onSave: (recipients: Recipient[]) => void; onClose: () => void }

/** The people who each get an envelope of their own, typed or from a file with names and addresses. */
export function BulkListDialog({ recipients, onSave, onClose }: Props) {
  const { t } = useTranslation('esignature')
  const [people, setPeople] = useState(recipients)
  const [errors, setErrors] = useState<string[]>([])
  const name = useRef<HTMLInputElement>(null)
  const typed = useForm({ name: '', email: '' }, ({ name, email }) => ({
    name: !name.trim() && t('nameNeeded', 'Enter a name'),
    email: !isEmailAddress(email.trim()) && t('emailNeeded', 'Enter an email address'),
  }))
  /** Nobody gets two copies. */
  const withNew = (found: Recipient[]) => {
    const known = new Set(people.map(({ email }) => email.toLowerCase()))
    return [...people, ...found.filter(({ email }) => !known.has(email) && known.add(email))]
  }
  /** All of them, with whoever is typed and not yet added; nothing where that is not complete. */
  const withTyped = (): Recipient[] | undefined => {
    const { name, email } = typed.values
    if (!typed.check()) return undefined
    return withNew([{ id: crypto.randomUUID(), name: name.trim(), email: email.trim().toLowerCase() }])
  }
  const add = () => {
    const all = withTyped()
    if (!all) return
    setPeople(all)
    typed.reset()
    name.current?.focus()
  }

  const read = useMutation({
    mutationFn: async (file: File) => parseRecipientsCsv(decodeText(await file.arrayBuffer())),
    meta: { failureTitle: t('common:import.unreadable', 'This file could not be read') },
    onSuccess: (found) => {
      setPeople(withNew(found.valid))
      setErrors(found.errors)
    },
  })
  return (
    <Dialog
      title={t('bulkTitle', 'Who gets a copy?')}
      action={{
        label: t('save', 'Save'),
        onClick: () => {
          const all = typed.values.name.trim() || typed.values.email.trim() ? withTyped() : people
          if (!all) return
          onSave(all)
          onClose()
        },
      }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <div className="grid items-start gap-3 sm:grid-cols-[1fr_1fr_auto]">
          <TextField {...typed.field('name')} ref={name} label={t('name', 'Name')} />
          <TextField
            {...typed.field('email')}
            type="email"
            label={t('email', 'Email')}
            onKeyDown={(event) => {
              if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
              event.preventDefault()
              add()
            }}
          />
          <span className="sm:pt-6.5">
            <Button icon={Plus} onClick={add}>
              {t('add', 'Add')}
            </Button>
          </span>
        </div>
        <FileDrop
          hideLabel
          label={t('csvFile', 'CSV file')}
          help={t('bulkText', 'A CSV file with a name and an email address in each line.')}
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
