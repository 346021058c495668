import { useQuery } from '@tanstack/react-query'
import { paperBucket } from '~/modules/finance/services/storedFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AttachmentList } from '~/shared/files/AttachmentList'
import { attachmentsQuery, bucket } from './attachments'

/** The receipts of an entry, its own and those of the papers behind it. Nothing shows where there are none. */
export function JournalAttachmentsPanel({ entryId }: { entryId: string }) {
  const { t } = useTranslation('common')
  const { data: files = [] } = useQuery(attachmentsQuery(entryId))
  if (files.length === 0) return null
  return (
    <section>
      <h2 className="text-sm font-semibold">
        {t('attachments.headingWithCount', 'Attachments ({{count}})', { count: files.length })}
      </h2>
      {[bucket, paperBucket].map((place) => (
        <AttachmentList
          key={place}
          heading={null}
          bucket={place}
          attachments={files
            .filter((file) => file.bucket === place)
            .map(({ storage_path, file_name, file_size, mime_type }) => ({
              storage_key: storage_path,
              filename: file_name,
              size: file_size,
              content_type: mime_type,
            }))}
        />
      ))}
    </section>
  )
}
