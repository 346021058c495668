import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import type { OfferedEntry } from '~/shared/nav/featureContext'
import { QuietPart } from '~/shared/nav/FeatureParts'
import { classes } from '~/shared/ui/classes'

export function PanelEntry({ entry, isCurrent }: { entry: OfferedEntry; isCurrent: boolean }) {
  const { t } = useTranslation()
  const { href, icon: Icon, label, newTab, Count, Below } = entry
  const link = (
    <Link
      to={href}
      {...(newTab ? { target: '_blank', rel: 'noopener noreferrer' } : {})}
      aria-current={isCurrent ? 'page' : undefined}
      className={classes(
        'relative flex min-h-8 items-center gap-2.5 rounded-md px-2 py-1.5 text-sm pointer-coarse:min-h-11',
        isCurrent
          ? 'bg-raised font-medium text-foreground shadow-sm ring-1 ring-foreground/5 group-has-[ul_[aria-current]]/entry:bg-transparent group-has-[ul_[aria-current]]/entry:shadow-none group-has-[ul_[aria-current]]/entry:ring-0'
          : 'text-sidebar-foreground hover:bg-hover',
      )}
    >
      <span
        className={classes(
          'size-4 shrink-0',
          isCurrent
            ? 'text-primary-text group-has-[ul_[aria-current]]/entry:text-subtle-foreground'
            : 'text-subtle-foreground',
        )}
      >
        {Icon && <Icon size={16} aria-hidden />}
      </span>
      <span className="min-w-0 flex-1 break-words hyphens-auto">{t(label.key, label.english)}</span>
      {Count && (
        <QuietPart>
          <Count />
        </QuietPart>
      )}
    </Link>
  )
  if (!Below || !isCurrent) return link
  return (
    // Where one of the places below it is open, that one stands out.
    <div className="group/entry relative">
      {link}
      <QuietPart>
        <Below />
      </QuietPart>
    </div>
  )
}
