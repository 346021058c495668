import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { isLongMessage } from './demoRequests'

/** What somebody wrote; a long message unfolds. */
export function LeadMessageCell({ message }: { message: string | null }) {
  const { t } = useTranslation('admin')
  const [isOpen, setOpen] = useState(false)
  if (!message) return <span className="text-subtle-foreground">—</span>
  const isLong = isLongMessage(message)
  const isFolded = isLong && !isOpen
  return (
    <div className="max-w-read whitespace-normal">
      <p dir="auto" className={classes('wrap-anywhere', isFolded ? 'line-clamp-2' : 'whitespace-pre-line')}>
        {message}
      </p>
      {isLong && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="touch-target relative mt-0.5 rounded-xs text-xs font-medium text-primary-text hover:underline"
        >
          {isOpen ? t('demoLeadsDashboard.showLess', 'Show less') : t('common:readMore', 'Read more')}
        </button>
      )}
    </div>
  )
}
