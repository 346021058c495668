import { Clock, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { count: number; onReview: () => void; onDismiss?: () => void }

/** Says that there are projects which nobody needs any more, perhaps. */
export function UnusedProjectsBanner({ count, onReview, onDismiss }: Props) {
  const { t } = useTranslation('projects')
  if (count <= 0) return null
  return (
    // At the foot, so that nothing moves when it comes. What it offers stands beside its words: toasts lie over its end.
    <div className="sticky bottom-0 flex shrink-0 items-center gap-2 border-t bg-amber-soft px-4 py-1.5 text-sm text-amber-text md:px-6">
      <Clock size={16} className="shrink-0" aria-hidden />
      <p className="min-w-0">
        {t('unusedBannerMessage', {
          defaultValue_one: 'You have {{count}} project not used in over 6 months.',
          defaultValue_other: 'You have {{count}} projects not used in over 6 months.',
          count,
        })}
      </p>
      <Button size="sm" onClick={onReview}>
        {t('review', 'Review')}
      </Button>
      {onDismiss && <IconButton size="sm" icon={X} label={t('dismissBanner', 'Dismiss')} onClick={onDismiss} />}
    </div>
  )
}
