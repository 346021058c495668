import { useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { paperBucket } from '~/modules/finance/services/storedFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { attachmentsQuery, bucket } from './attachments'

/** The receipts of an entry. Nothing shows where there are none. */
export function JournalAttachmentsPanel({ entryId }: { entryId: string }) {
  const { t, i18n } = useTranslation('finance')
  const { data: files = [] } = useQuery(attachmentsQuery(entryId))
  const pathsIn = (place: string) => files.filter((file) => file.bucket === place).map((file) => file.storage_path)
  const own = useBatchSignedUrls(pathsIn(bucket), bucket)
  const receipts = useBatchSignedUrls(pathsIn(paperBucket), paperBucket)
  if (files.length === 0) return null
  return (
    <section>
      <h2 className="mb-2 text-sm font-semibold">
        {t('journals.attachments', 'Attachments')} <span className="text-subtle-foreground">({files.length})</span>
      </h2>
      <ul>
        {files.map(({ id, bucket: place, storage_path, file_name, file_size }) => (
          <li key={id}>
            <a
              href={(place === bucket ? own : receipts).getUrl(storage_path) ?? undefined}
              target="_blank"
              rel="noopener noreferrer"
              className="-mx-2 flex items-center gap-3 rounded-md px-2 py-1.5 text-sm hover:bg-hover"
            >
              <span className="flex size-7 shrink-0 items-center justify-center rounded-sm bg-red-soft text-red-text">
                <FileText size={16} aria-hidden />
              </span>
              <span className="min-w-0 flex-1 truncate">{file_name}</span>
              {file_size && (
                <span className="text-xs text-subtle-foreground">{writeBytes(file_size, i18n.language)}</span>
              )}
            </a>
          </li>
        ))}
      </ul>
    </section>
  )
}
