import { colon } from '~/packages/core/languages/colon'
import { Image, type LucideIcon } from 'lucide-react'
import { Link } from 'react-router'
import { classes } from '~/shared/ui/classes'
import { PreviewPicture } from './PreviewPicture'

export type PreviewFact = { label: string; value: string | null | undefined }

type Props = {
  title: string
  subtitle?: string
  thumbnail?: string
  icon?: LucideIcon
  meta?: PreviewFact[]
  /** Its page, where it has one. */
  href?: string
}

/** A thing in one row: its picture or sign, its name, and what is worth knowing about it. */
export function LinkedPreviewCard({ title, subtitle, thumbnail, icon: Icon = Image, meta = [], href }: Props) {
  const facts = meta.filter(({ value }) => value)
  const look = 'flex items-center gap-4 rounded-lg border bg-card p-3'
  const content = (
    <>
      {thumbnail ? (
        <PreviewPicture address={thumbnail} name={title || 'preview'} className="size-16 rounded-md object-cover" />
      ) : (
        <span className="flex size-16 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
          <Icon size={20} aria-hidden />
        </span>
      )}
      <span className="min-w-0 flex-1">
        <span className="block truncate text-base font-semibold">{title}</span>
        {subtitle && <span className="block truncate text-sm text-muted-foreground">{subtitle}</span>}
        {facts.length > 0 && (
          <span className="mt-1 flex flex-wrap gap-x-4 text-sm">
            {facts.map(({ label, value }) => (
              <span key={label} className="tnum">
                <span className="text-muted-foreground">
                  {label}
                  {colon()}
                </span>
                <bdi>{value}</bdi>
              </span>
            ))}
          </span>
        )}
      </span>
    </>
  )
  if (!href) return <div className={look}>{content}</div>
  return (
    <Link to={href} className={classes(look, 'hover:bg-hover')}>
      {content}
    </Link>
  )
}
