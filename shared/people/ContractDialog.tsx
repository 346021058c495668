import { useState } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'

const TextEditor = promptPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

type Props = {
  contract: { title: string; html_content: string }
  /** Of a draft. Without it the text can only be read. */
  onSave?: (html: string) => Promise<unknown>
  onClose: () => void
}

/** The text of a contract. */
export function ContractDialog({ contract: { title, html_content }, onSave, onClose }: Props) {
  const { t } = useTranslation('staff')
  const [html, setHtml] = useState(html_content)
  const [isSaving, setSaving] = useState(false)
  const save = () => {
    setSaving(true)
    void onSave?.(html).then(onClose, () => setSaving(false))
  }
  return (
    <Dialog
      size="lg"
      title={title}
      onClose={onClose}
      action={
        onSave && {
          label: t('common:saveChanges', 'Save changes'),
          loading: isSaving,
          disabled: html === html_content,
          onClick: save,
        }
      }
    >
      <div className="min-h-64 text-base">
        <TextEditor label={title} value={html} onChange={setHtml} isReadOnly={!onSave} />
      </div>
    </Dialog>
  )
}
