import { useMutation } from '@tanstack/react-query'
import { FileText, X } from 'lucide-react'
import { lazy, Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { paperBucket, storePaper } from '~/modules/finance/services/storedFiles'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useCaller } from '~/shared/records/useCaller'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FileDrop } from '~/shared/ui/FileDrop'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'

const PdfViewer = lazy(() =>
  import('~/modules/files/services/viewers/viewers').then((file) => ({ default: file.PdfViewer })),
)

export type Paper = { path: string | null; name: string | null }
type Props = {
  paper: Paper
  /** Without it the paper can only be read. */
  onChange?: (paper: Paper) => void
  /** The file itself, while it is being stored. */
  onFile?: (file: File) => void
}

/** The paper of the supplier, as it came. */
export function BillDocument({ paper, onChange, onFile }: Props) {
  const { t } = useTranslation('bills')
  const caller = useCaller()
  const { getUrl, loading } = useBatchSignedUrls(paper.path ? [paper.path] : [], paperBucket)
  const store = useMutation({
    mutationFn: async (file: File) => ({
      path: await storePaper(caller().workspaceId, 'bills', file),
      name: file.name,
    }),
    onSuccess: onChange,
    meta: { failureTitle: t('document.notStored', 'The file could not be stored') },
  })
  if (!paper.path) {
    if (!onChange)
      return <EmptyState size="panel" icon={FileText} title={t('document.none', 'No document from the supplier')} />
    return (
      <FileDrop
        label={t('document.add', 'The supplier’s bill, as PDF or picture')}
        accept="application/pdf,image/*"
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
  const url = getUrl(paper.path)
  const name = paper.name ?? t('document.title', 'Document')
  return (
    <section aria-label={name} className="flex min-h-0 flex-1 flex-col">
      <header className="flex h-10 shrink-0 items-center gap-2 text-sm">
        <FileText size={16} className="text-muted-foreground" aria-hidden />
        <span className="min-w-0 flex-1 truncate">{name}</span>
        {url && (
          <a href={url} target="_blank" rel="noopener noreferrer" className="text-primary-text hover:underline">
            {t('document.open', 'Open')}
          </a>
        )}
        {onChange && (
          <IconButton
            size="sm"
            icon={X}
            label={t('document.remove', 'Remove document')}
            onClick={() => onChange({ path: null, name: null })}
          />
        )}
      </header>
      <div className="relative min-h-[70vh] flex-1 rounded-md border bg-background">
        <div className="absolute inset-0 flex flex-col overflow-auto">
          {url ? <Shown url={url} name={name} /> : loading ? <Skeleton rows={10} /> : <Lost />}
        </div>
      </div>
    </section>
  )
}

function Lost() {
  const { t } = useTranslation('bills')
  return <EmptyState size="panel" icon={FileText} title={t('document.failed', 'The document could not be loaded')} />
}

function Shown({ url, name }: { url: string; name: string }) {
  if (/\.pdf$/i.test(name)) {
    return (
      <Suspense fallback={<Skeleton rows={10} />}>
        <PdfViewer url={url} name={name} />
      </Suspense>
    )
  }
  return <img src={url} alt={name} className="m-auto max-w-full" />
}
