import { Plus, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEnvelopeEditor } from '~/modules/legal/signing/editor/envelopeEditor'
import { signerTone } from '~/modules/legal/signing/editor/fieldKinds'
import { RemoveSignerDialog } from '~/modules/legal/signing/editor/RemoveSignerDialog'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import { toneClasses } from '~/shared/ui/tones'
import { useState } from 'react'

const label = text('esignature:changeSigners', 'Change signers')

/** Who signs such agreements, by role. The people come with each envelope. */
export function TemplateSigners() {
  const { t } = useTranslation('esignature')
  const editor = useEnvelopeEditor()
  const { signers, fields } = useObservable(editor.content)
  const [removing, setRemoving] = useState<ClientSigner>()
  const change = (next: ClientSigner[]) => editor.change(label, { signers: next })
  const add = () => {
    const signer = { id: crypto.randomUUID(), name: '', email: '', order: signers.length + 1 }
    change([...signers, signer])
    editor.signerId.set(signer.id)
  }
  const remove = (signer: ClientSigner) => {
    if (fields.some(({ signerId }) => signerId === signer.id)) return setRemoving(signer)
    change(signers.filter((one) => one !== signer))
    if (editor.signerId.get() === signer.id) editor.signerId.set(undefined)
  }
  return (
    <div className="min-h-0 overflow-y-auto px-4 pb-4">
      <p className="mb-3 text-xs text-muted-foreground">
        {t(
          'rolesHelp',
          'Such as “Client”. You choose the people when you send it. The first one is whoever you send it to.',
        )}
      </p>
      <ul className="grid gap-3">
        {signers.map((signer, index) => (
          <li key={signer.id} className="flex items-end gap-2">
            <span
              className={classes(
                'mb-3 size-2.5 shrink-0 rounded-full',
                toneClasses[signerTone(signers, signer.id)].solid,
              )}
            />
            <span className="min-w-0 flex-1">
              <TextField
                {...editor.typing}
                label={t('signerNumber', 'Signer {{number}}', { number: index + 1 })}
                value={signer.name}
                autoComplete="off"
                onChange={(name) => change(signers.map((one) => (one === signer ? { ...one, name } : one)))}
              />
            </span>
            <IconButton
              icon={X}
              label={t('removeNamed', 'Remove {{name}}', { name: signer.name || String(index + 1) })}
              onClick={() => remove(signer)}
            />
          </li>
        ))}
      </ul>
      <div className="mt-3 grid">
        <Button icon={Plus} onClick={add}>
          {t('addRole', 'Add signer')}
        </Button>
      </div>
      {removing && <RemoveSignerDialog signer={removing} onClose={() => setRemoving(undefined)} />}
    </div>
  )
}
