import { Check, CircleAlert, LoaderCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { IndexStatus } from './knowledgeData'

/** Whether the AI knows what stands in a file. */
export function AiIndexStatusBadge({ status, size = 'default' }: { status?: IndexStatus; size?: 'default' | 'large' }) {
  const { t } = useTranslation('common')
  if (!status) return null
  const looks = {
    pending: { icon: LoaderCircle, words: t('ai.learning', 'Learning...'), look: 'bg-amber-soft text-amber-text' },
    indexed: { icon: Check, words: t('ai.learned', 'Learned'), look: 'bg-amber-soft text-amber-text' },
    failed: { icon: CircleAlert, words: t('common.failed', 'Failed'), look: 'bg-red-soft text-red-text' },
  }
  const { icon: Icon, words, look } = looks[status]
  return (
    <span
      className={classes(
        'inline-flex shrink-0 items-center gap-1 rounded-full font-medium whitespace-nowrap',
        size === 'large' ? 'h-5 px-2 text-xs' : 'h-4.5 px-1.5 text-2xs',
        look,
      )}
    >
      <Icon
        size={size === 'large' ? 12 : 10}
        className={status === 'pending' ? 'animate-spin' : undefined}
        aria-hidden
      />
      {words}
    </span>
  )
}
