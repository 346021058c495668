import { CircleAlert, CircleCheck, Clock3, LoaderCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import type { MockupJob } from './photoResults'

/** How far something is that takes a while. */
export function MockupJobStatusBadge({ status }: Pick<MockupJob, 'status'>) {
  const { t } = useTranslation('editor')
  const {
    words,
    icon: Icon,
    tone,
  } = {
    pending: { words: t('aiMockup.statusQueued', 'Queued'), icon: Clock3, tone: 'neutral' as const },
    running: { words: t('aiMockup.statusGenerating', 'Generating…'), icon: LoaderCircle, tone: 'blue' as const },
    completed: { words: t('aiMockup.statusDone', 'Done'), icon: CircleCheck, tone: 'green' as const },
    failed: { words: t('aiMockup.statusFailed', 'Failed'), icon: CircleAlert, tone: 'red' as const },
  }[status]
  return (
    <span
      className={classes(
        'inline-flex h-5 shrink-0 items-center gap-1 rounded-full px-2 text-2xs font-medium',
        toneClasses[tone].soft,
      )}
    >
      <Icon size={12} aria-hidden className={classes(status === 'running' && 'animate-spin')} />
      {words}
    </span>
  )
}
