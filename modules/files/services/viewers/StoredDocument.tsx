/*
 * Shows one stored document under a header with its name, an open link once an address exists, and
 * a remove button if the caller passes a handler. The path is exchanged for a signed address
 * first; until that is there, the body shows a skeleton while loading and a failure message
 * otherwise. With an address, the file extension decides between the PDF viewer, a notice for text
 * documents and a plain image.
 */
import { FileText, X } from 'lucide-react'
import { lazy, Suspense } from 'react'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'

/**
 * React's lazy expects a default export, so the named one is wrapped as such.
 */
const PdfViewer = lazy(() => import('./viewers').then((file) => ({ default: file.PdfViewer })))

type Props = {
  bucket: string
  path: string
  name: string
  /** Without it the document can only be read. */
  onRemove?: () => void
}

/** A PDF or a picture from a bucket, beside the form that it belongs to. */
export function StoredDocument({ bucket, path, name, onRemove }: Props) {
  const { t } = useTranslation('bills')
  const { getUrl, loading } = useBatchSignedUrls([path], bucket)
  const url = getUrl(path)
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
        {onRemove && (
          <IconButton size="sm" icon={X} label={t('document.remove', 'Remove document')} onClick={onRemove} />
        )}
      </header>
      <div className="relative min-h-[70vh] flex-1 rounded-md border bg-background">
        <div className="absolute inset-0 flex flex-col overflow-auto">
          {url ? (
            <Shown url={url} name={name} kind={/\.(\w+)$/.exec(path)?.[1] ?? /\.(\w+)$/.exec(name)?.[1] ?? ''} />
          ) : loading ? (
            <Skeleton rows={10} />
          ) : (
            <EmptyState size="panel" icon={FileText} title={t('document.failed', 'The document could not be loaded')} />
          )}
        </div>
      </div>
    </section>
  )
}

/**
 * The extension comes from the path, or from the name if the path has none: "a/17" with the name
 * "bill.docx" gives "docx", which leads to the notice. Case does not matter. Any other extension,
 * and an empty one too, falls through to the image.
 */
function Shown({ url, name, kind }: { url: string; name: string; kind: string }) {
  const { t } = useTranslation('bills')
  if (/^pdf$/i.test(kind)) {
    return (
      <Suspense fallback={<Skeleton rows={10} />}>
        <PdfViewer url={url} name={name} />
      </Suspense>
    )
  }
  if (/^(docx?|odt|txt|rtf)$/i.test(kind)) {
    return (
      <EmptyState
        size="panel"
        icon={FileText}
        title={t('document.notHere', 'This document opens in another program')}
      />
    )
  }
  return <img src={url} alt={name} className="m-auto max-w-full" />
}
