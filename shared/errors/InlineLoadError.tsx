import { RotateCw, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'

type Props = {
  /** What could not be loaded, and why. */
  message: string
  retryLabel?: string
  onRetry: () => void
  className?: string
  /** More controls, before the button. */
  children?: ReactNode
}

/** A strip above or in place of data that could not be read, where the rest of the page has its own. */
export function InlineLoadError({ message, retryLabel, onRetry, className, children }: Props) {
  const { t } = useTranslation('common')
  return (
    <div
      role="alert"
      className={classes('flex flex-wrap items-center gap-2 rounded-md border bg-card px-3 py-2 text-sm', className)}
    >
      <TriangleAlert size={16} className="shrink-0 text-red-text" aria-hidden />
      <span className="min-w-0 flex-1">{message}</span>
      {children}
      <Button size="sm" icon={RotateCw} onClick={onRetry}>
        {retryLabel ?? t('inlineLoadError.retry', 'Retry')}
      </Button>
    </div>
  )
}
