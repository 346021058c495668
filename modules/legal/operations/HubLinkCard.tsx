import { ArrowRight } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OfferedEntry } from '~/shared/nav/featureContext'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'

/** A page of Operations, with what one does there. */
export function HubLinkCard({ entry, tone }: { entry: OfferedEntry; tone: Tone }) {
  const { t } = useTranslation('common')
  const { icon: Icon, label, description, href } = entry
  if (!Icon) return <HubLinkCardSkeleton />
  return (
    <Link
      to={href}
      className="group/hub flex h-full min-h-24 flex-col rounded-lg border bg-card p-4 text-sm transition-colors duration-fast hover:bg-hover"
    >
      <span className="flex items-center gap-3">
        <span className={classes('grid size-9 shrink-0 place-items-center rounded-md', toneClasses[tone].soft)}>
          <Icon size={18} aria-hidden />
        </span>
        <span className="min-w-0 flex-1 truncate font-semibold">{t(label.key, label.english)}</span>
        <span
          aria-hidden
          className="flex items-center gap-1 text-xs font-medium text-primary-text opacity-0 transition-opacity duration-fast group-hover/hub:opacity-100 group-focus-visible/hub:opacity-100"
        >
          {t('open', 'Open')}
          <ArrowRight size={14} className="rtl:-scale-x-100" />
        </span>
      </span>
      {description && (
        <span className="mt-2 line-clamp-2 text-muted-foreground">{t(description.key, description.english)}</span>
      )}
    </Link>
  )
}

/** The same while its words are on their way. */
const HubLinkCardSkeleton = () => (
  <span aria-hidden className="flex min-h-24 animate-pulse flex-col gap-3 rounded-lg border bg-card p-4">
    <span className="size-9 rounded-md bg-muted" />
    <span className="h-3 w-2/3 rounded-sm bg-muted" />
  </span>
)
