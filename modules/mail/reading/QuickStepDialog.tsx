import { useState } from 'react'
import type { QuickStep } from '~/modules/mail/services/quickSteps'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { MailFolder } from '~/modules/mail/services/mailFolders'

type Props = {
  step: QuickStep
  folders: MailFolder[]
  isNew: boolean
  /** Keeps the step as it is now; without one it goes. */
  onSave: (step: QuickStep | undefined) => Promise<unknown>
  onClose: () => void
}

/** Says what a quick step does. */
export function QuickStepDialog({ step, folders, isNew, onSave, onClose }: Props) {
  const { t } = useTranslation('comms')
  const [isBusy, setBusy] = useState(false)
  const { moveTo = '', label = '', reply = '', isFlagged = false, name, id } = step
  const does = ({ moveTo: to, label: as, isFlagged: flags, reply: says }: typeof start) =>
    Boolean(to || as || flags || says.trim())
  const start = { name, moveTo, label, isFlagged, reply }
  const form = useForm(start, (values) => ({
    name: !values.name.trim() && t('quickSteps.nameless', 'Give the step a name'),
    moveTo: !does(values) && t('quickSteps.nothing', 'Choose at least one thing that it does'),
  }))
  const { values, field } = form
  const save = async (next: QuickStep | undefined) => {
    setBusy(true)
    await onSave(next).then(onClose, () => undefined)
    setBusy(false)
  }
  const optionsOf = (kind: string) =>
    folders.filter((folder) => folder.kind === kind).map((folder) => ({ value: folder.id, label: folder.name }))
  const labels = optionsOf('label')
  return (
    <Dialog
      title={isNew ? t('quickSteps.new', 'New quick step') : t('quickSteps.editOne', 'Edit quick step')}
      onClose={onClose}
      action={{
        label: t('common:save', 'Save'),
        loading: isBusy,
        onClick: () => {
          if (!form.check()) return
          void save({
            id,
            name: values.name.trim(),
            moveTo: values.moveTo || undefined,
            label: values.label || undefined,
            isFlagged: values.isFlagged || undefined,
            reply: values.reply.trim() || undefined,
          })
        },
      }}
      footer={
        !isNew && (
          <Button variant="ghost" disabled={isBusy} onClick={() => save(undefined)}>
            {t('common:delete', 'Delete')}
          </Button>
        )
      }
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('quickSteps.name', 'Name')} required />
        <Select
          {...field('moveTo')}
          label={t('quickSteps.move', 'Move the conversation')}
          options={[
            { value: '', label: t('quickSteps.stays', 'Leave it where it is') },
            { value: 'archive', label: t('mail.archive', 'Archive') },
            { value: 'trash', label: t('quickSteps.bin', 'Trash') },
            ...optionsOf('folder'),
          ]}
        />
        {labels.length > 0 && (
          <Select
            {...field('label')}
            label={t('quickSteps.label', 'Give it a label')}
            options={[{ value: '', label: t('quickSteps.noLabel', 'No label') }, ...labels]}
          />
        )}
        <Checkbox
          label={t('quickSteps.flag', 'Flag it')}
          value={values.isFlagged}
          onChange={(next) => form.change({ isFlagged: next })}
        />
        <Textarea
          {...field('reply')}
          label={t('quickSteps.reply', 'Begin a reply with')}
          help={t(
            'quickSteps.replyHelp',
            'You see the reply before it goes out. {{placeholder}} becomes the first name.',
            {
              placeholder: '{{name}}',
            },
          )}
        />
      </div>
    </Dialog>
  )
}
