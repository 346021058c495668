import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { useEnvelopeEditor } from './envelopeEditor'

/** Asks who takes the fields of somebody who leaves, or who only gets a copy from now on. */
export function RemoveSignerDialog({ signer, onClose }: { signer: ClientSigner; onClose: () => void }) {
  const { t } = useTranslation('esignature')
  const editor = useEnvelopeEditor()
  const { signers, fields, html } = useObservable(editor.content)
  const others = signers.filter(({ id, recipientType }) => id !== signer.id && recipientType !== 'cc')
  const [heir, setHeir] = useState(others[0]?.id ?? 'nobody')
  const own = fields.filter(({ signerId }) => signerId === signer.id)
  const staysForCopy = signer.recipientType === 'cc'

  const remove = () => {
    const ids = new Set(own.map(({ id }) => id))
    const isKept = heir !== 'nobody'
    const marks = /<span[^>]*data-field="([^"]+)"[^>]*><\/span>/g
    editor.change(text('esignature:changeRecipients', 'Change recipients'), {
      signers: staysForCopy
        ? signers.map((one) => (one.id === signer.id ? signer : one))
        : signers.filter(({ id }) => id !== signer.id),
      fields: isKept
        ? fields.map((field) => (ids.has(field.id) ? { ...field, signerId: heir } : field))
        : fields.filter(({ id }) => !ids.has(id)),
      html: isKept ? html : (html?.replace(marks, (mark, id) => (ids.has(id) ? '' : mark)) ?? null),
    })
    if (editor.signerId.get() === signer.id) editor.signerId.set(others[0]?.id)
    onClose()
  }
  return (
    <Dialog
      size="sm"
      title={
        staysForCopy
          ? t('copyTitle', 'Only a copy for {{name}}?', { name: signer.name })
          : t('removeTitle', 'Remove {{name}}?', { name: signer.name })
      }
      text={t('removeText', {
        count: own.length,
        defaultValue_one: '{{count}} field on the document is theirs.',
        defaultValue_other: '{{count}} fields on the document are theirs.',
      })}
      action={{ label: staysForCopy ? t('change', 'Change') : t('common:remove', 'Remove'), onClick: remove }}
      onClose={onClose}
    >
      <Select
        label={t('whoTakes', 'Who takes the fields?')}
        value={heir}
        onChange={setHeir}
        options={[
          ...others.map(({ id, name }) => ({ value: id, label: name })),
          { value: 'nobody', label: t('deleteFields', 'Nobody: delete them') },
        ]}
      />
    </Dialog>
  )
}
