import { useMutation } from '@tanstack/react-query'
import { ExternalLink } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { attachmentName, type SigningField } from '~/packages/core/signing/openedSigning'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { useFieldName } from './useFieldName'
import type { Signing } from './useSigning'

type Props = {
  field: SigningField
  /** Which of all fields it is. */
  count: string
  signing: Signing
  /** Stores a file, and answers its key. */
  onAttach?: (file: File) => Promise<string>
  onClose: () => void
}

/** Where a file is attached, opened again, or taken away. */
export function AttachmentSheet({ field, count, signing, onAttach, onClose }: Props) {
  const { t } = useTranslation('signing')
  const name = useFieldName()(field)
  const { value } = field
  const attach = useMutation({
    mutationFn: async (file: File) => onAttach?.(file),
    onSuccess: (key) => {
      if (!key) return
      onClose()
      signing.fillAndGoOn(field.id, key)
    },
    meta: { tellsFailure: true },
  })
  const uploads = attach.isPending
    ? [{ id: 'new', name: attach.variables.name, progress: 0.5 }]
    : value
      ? [{ id: 'kept', name: attachmentName(value) }]
      : []
  return (
    <Dialog
      title={name}
      text={count}
      onClose={onClose}
      footer={
        value && (
          <Button icon={ExternalLink} loading={false} onClick={() => signing.openFile(field)}>
            {t('openAttached', 'Open file')}
          </Button>
        )
      }
    >
      <FileDrop
        label={name}
        hideLabel
        maxBytes={20_000_000}
        problem={attach.error ? reasonOf(attach.error, t('notAttached', 'The file could not be attached')) : undefined}
        disabled={attach.isPending}
        uploads={uploads}
        onRemove={value ? () => signing.clear(field.id) : undefined}
        onFiles={([file]) => file && attach.mutate(file)}
      />
    </Dialog>
  )
}
