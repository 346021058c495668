import { FileText, Image } from 'lucide-react'
import { useId } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { isShownImage } from '~/packages/core/files/isShownImage'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { classes } from '~/shared/ui/classes'

/** A file that came with a record. One from outside has its address, all others a key in our storage. */
export type Attachment = {
  storage_key?: string
  url?: string
  filename: string
  size?: number | null
  content_type?: string | null
}

type Props = {
  attachments: Attachment[]
  /** Where all of them are stored. */
  bucket: string
  /** Null where the list needs none, as below a comment. */
  heading?: string | null
}

/** The files of a record: pictures as such, all others by name. A click opens them. */
export function AttachmentList({ attachments, bucket, heading }: Props) {
  const { t } = useTranslation('common')
  const id = useId()
  const { getUrl, loading, error } = useBatchSignedUrls(
    attachments.flatMap(({ storage_key }) => storage_key ?? []),
    bucket,
  )
  if (attachments.length === 0) return null
  const title =
    heading === undefined
      ? t('attachments.headingWithCount', 'Attachments ({{count}})', { count: attachments.length })
      : heading
  return (
    <section aria-labelledby={title ? id : undefined} className="mt-2">
      {title && (
        <h3 id={id} className="mb-2 text-sm font-semibold">
          {title}
        </h3>
      )}
      <ul className="grid gap-2 sm:grid-cols-2">
        {attachments.map((file, at) => (
          <li key={file.storage_key ?? file.url ?? `${file.filename} ${at}`} className="min-w-0">
            <AttachmentCard
              file={file}
              url={file.storage_key ? (getUrl(file.storage_key) ?? undefined) : file.url}
              isWaiting={loading || error !== null}
            />
          </li>
        ))}
      </ul>
    </section>
  )
}

const isPicture = ({ filename, content_type }: Attachment) =>
  isShownImage(content_type) || /\.(png|jpe?g|gif|webp|avif|svg)$/i.test(filename)

type CardProps = { file: Attachment; url: string | undefined; isWaiting: boolean }

function AttachmentCard({ file, url, isWaiting }: CardProps) {
  const { t, i18n } = useTranslation('common')
  const isClosed = !url && !isWaiting
  const note = isClosed
    ? t('attachments.closed', 'You can’t open this file')
    : file.size && writeBytes(file.size, i18n.language)
  const Card = url ? 'a' : 'div'
  const Mark = isPicture(file) ? Image : FileText
  return (
    <Card
      {...(url && { href: url, target: '_blank', rel: 'noopener noreferrer' })}
      className={classes('block overflow-hidden rounded-md border text-sm', url && 'hover:bg-hover')}
    >
      {isPicture(file) && !isClosed && (
        <img src={url} alt="" loading="lazy" className="h-32 w-full border-b bg-muted object-cover" />
      )}
      <span className="flex min-h-10 items-center gap-2.5 px-2.5 py-1.5">
        <Mark size={16} aria-hidden className="shrink-0 text-muted-foreground" />
        <span className="min-w-0 flex-1">
          <span className="block truncate">{file.filename}</span>
          {note && <span className="block truncate text-xs text-muted-foreground">{note}</span>}
        </span>
      </span>
    </Card>
  )
}
