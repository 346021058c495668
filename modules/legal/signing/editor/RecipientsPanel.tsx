import { Ellipsis, FileUp, Plus, Users } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { HasLeft } from '~/shared/people/HasLeft'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { toneClasses } from '~/shared/ui/tones'
import { AddRecipientDialog } from './AddRecipientDialog'
import { BulkListDialog } from './BulkListDialog'
import { standIn } from './checkFieldsBeforeSend'
import { useEnvelopeEditor } from './envelopeEditor'
import { signerTone } from './fieldKinds'
import { RemoveSignerDialog } from './RemoveSignerDialog'

const label = text('esignature:changeRecipients', 'Change recipients')

/** Who signs, in which step, and who only gets a copy. */
export function RecipientsPanel() {
  const { t } = useTranslation('esignature')
  const editor = useEnvelopeEditor()
  const { signers, fields, isBulk, recipients } = useObservable(editor.content)
  const [asks, setAsks] = useState<'add' | 'list' | ClientSigner>()
  const [removing, setRemoving] = useState<ClientSigner>()
  const change = (next: ClientSigner[]) => editor.change(label, { signers: next })
  const save = (signer: ClientSigner) => {
    const isNew = !signers.some(({ id }) => id === signer.id)
    change(isNew ? [...signers, signer] : signers.map((one) => (one.id === signer.id ? signer : one)))
    // Whoever adds several people first places the fields of the first one first.
    const current = editor.signerId.get()
    const isNext = !current || (isNew && fields.some(({ signerId }) => signerId === current))
    if (signer.recipientType !== 'cc' && isNext) editor.signerId.set(signer.id)
  }
  const remove = (signer: ClientSigner) => {
    if (fields.some(({ signerId }) => signerId === signer.id)) setRemoving(signer)
    else {
      change(signers.filter(({ id }) => id !== signer.id))
      if (editor.signerId.get() === signer.id) editor.signerId.set(undefined)
    }
  }
  /** One signer stands for each of the people on the list. */
  const setBulk = (next: boolean) => {
    const stand = standIn(signers)
    if (!next) return editor.change(label, { isBulk: false, signers: signers.filter((one) => one !== stand) })
    const each = { id: crypto.randomUUID(), name: t('eachRecipient', 'Each recipient'), email: '', order: 1 }
    editor.change(label, { isBulk: true, signers: stand ? signers : [each, ...signers] })
    editor.signerId.set((stand ?? each).id)
    if (recipients.length === 0) setAsks('list')
  }
  const standsForAll = (signer: ClientSigner) => isBulk && signer === standIn(signers)
  const lastStep = Math.max(0, ...signers.map(({ order }) => order))
  const steps = Array.from({ length: lastStep + 1 }, (_, index) => ({
    value: String(index + 1),
    label: t('step', 'Step {{step}}', { step: index + 1 }),
  }))
  return (
    <div className="min-h-0 overflow-y-auto px-4 pb-4">
      <ul className="grid gap-2">
        {signers.map((signer) => (
          <li key={signer.id} className="min-w-0 rounded-lg border bg-card p-3">
            <div className="flex items-start gap-2.5">
              <span
                className={classes(
                  'mt-1.5 size-2.5 shrink-0 rounded-full',
                  signer.recipientType === 'cc' ? 'bg-border' : toneClasses[signerTone(signers, signer.id)].solid,
                )}
              />
              <span className="min-w-0 flex-1 text-sm">
                <span className="block truncate-name font-medium">{signer.name}</span>
                <span className="block truncate-name text-xs text-muted-foreground">
                  {signer.email ||
                    (standsForAll(signer)
                      ? t('fromList', {
                          count: recipients.length,
                          defaultValue_one: '{{count}} person on the list',
                          defaultValue_other: '{{count}} people on the list',
                        })
                      : t('noEmail', 'No email address'))}
                </span>
              </span>
              <HasLeft email={signer.email} />
              {signer.requireSmsVerification && <Tag>SMS</Tag>}
              {!standsForAll(signer) && (
                <DropdownMenu
                  trigger={<IconButton size="sm" icon={Ellipsis} label={t('common:more', 'More')} />}
                  entries={[
                    { label: t('edit', 'Edit'), onSelect: () => setAsks(signer) },
                    {
                      label:
                        signer.recipientType === 'cc' ? t('letSign', 'Has to sign') : t('copyOnly', 'Only gets a copy'),
                      onSelect: () =>
                        signer.recipientType !== 'cc' && fields.some(({ signerId }) => signerId === signer.id)
                          ? setRemoving({ ...signer, recipientType: 'cc' })
                          : save({ ...signer, recipientType: signer.recipientType === 'cc' ? 'signer' : 'cc' }),
                    },
                    { label: t('common:remove', 'Remove'), danger: true, onSelect: () => remove(signer) },
                  ]}
                />
              )}
            </div>
            {!signer.email && !standsForAll(signer) && (
              <div className="ms-5 mt-2">
                <Button size="sm" onClick={() => setAsks(signer)}>
                  {t('choosePerson', 'Choose person')}
                </Button>
              </div>
            )}
            {signer.recipientType === 'cc' ? (
              <p className="ms-5 mt-1 text-xs text-muted-foreground">
                {t('getsCopy', 'Gets a copy when all have signed')}
              </p>
            ) : (
              <div className="ms-5 mt-2 w-28">
                <Select
                  hideLabel
                  size="sm"
                  label={t('stepOf', 'Step of {{name}}', { name: signer.name })}
                  value={String(signer.order)}
                  onChange={(order) => save({ ...signer, order: Number(order) })}
                  options={steps}
                />
              </div>
            )}
          </li>
        ))}
      </ul>
      <div className="mt-3 grid gap-2">
        <Button icon={Plus} onClick={() => setAsks('add')}>
          {t('addRecipient', 'Add recipient')}
        </Button>
      </div>
      <p className="mt-2 text-xs text-muted-foreground">
        {t('stepsHelp', 'People in one step sign together. The next step hears of it when they are done.')}
      </p>
      <div className="mt-5 grid gap-3 border-t pt-4">
        <Switch
          label={t('bulk', 'One copy for each person')}
          help={t('bulkHelp', 'For the same agreement with many people')}
          value={isBulk}
          onChange={setBulk}
        />
        {isBulk && (
          <Button icon={recipients.length > 0 ? Users : FileUp} onClick={() => setAsks('list')}>
            {recipients.length > 0
              ? t('onList', {
                  count: recipients.length,
                  defaultValue_one: '{{count}} person',
                  defaultValue_other: '{{count}} people',
                })
              : t('addList', 'Add a list')}
          </Button>
        )}
      </div>
      {asks === 'list' && (
        <BulkListDialog
          recipients={recipients}
          onSave={(next) => editor.change(label, { recipients: next })}
          onClose={() => setAsks(undefined)}
        />
      )}
      {(asks === 'add' || typeof asks === 'object') && (
        <AddRecipientDialog
          signer={asks === 'add' ? undefined : asks}
          order={lastStep || 1}
          signers={signers}
          onSave={save}
          onClose={() => setAsks(undefined)}
        />
      )}
      {removing && <RemoveSignerDialog signer={removing} onClose={() => setRemoving(undefined)} />}
    </div>
  )
}
