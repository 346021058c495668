import { useMutation } from '@tanstack/react-query'
import { StoredDocument } from '~/modules/files/services/viewers/StoredDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { paperBucket, storePaper } from '~/modules/finance/services/storedFiles'
import { useCaller } from '~/shared/records/useCaller'
import { FileDrop } from '~/shared/ui/FileDrop'

export const paperKinds = 'application/pdf,image/*'

export type Paper = { path: string | null; name: string | null }
type Props = {
  paper: Paper
  onChange: (paper: Paper) => void
  /** The file itself, while it is being stored. */
  onFile?: (file: File) => void
}

/** The paper of the supplier, as it came, beside the form of its bill. */
export function BillDocument({ paper, onChange, onFile }: Props) {
  const { t } = useTranslation('bills')
  const caller = useCaller()
  const store = useMutation({
    mutationFn: async (file: File) => ({
      path: await storePaper(caller().workspaceId, 'bills', file),
      name: file.name,
    }),
    onSuccess: onChange,
    meta: { failureTitle: t('document.notStored', 'The file could not be stored') },
  })
  if (!paper.path) {
    return (
      <FileDrop
        label={t('document.add', 'The supplier’s bill, as PDF or image')}
        accept={paperKinds}
        maxBytes={50_000_000}
        onFiles={([file]) => {
          if (!file) return
          store.mutate(file)
          onFile?.(file)
        }}
        uploads={store.isPending ? [{ id: 'file', name: store.variables.name, progress: 0.5 }] : []}
      />
    )
  }
  return (
    <StoredDocument
      bucket={paperBucket}
      path={paper.path}
      name={paper.name ?? t('document.title', 'Document')}
      onRemove={() => onChange({ path: null, name: null })}
    />
  )
}
