import { CloudOff, RotateCw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'
import { mendingOf } from './mending'
import { StateFrame, type StateSize } from './StateFrame'

type Props = {
  title: string
  /** The cause, or what is safe all the same. */
  text?: string
  onRetry?: () => void
  /** In place of "Try again". */
  retry?: string
  size?: StateSize
}

/** Stands in the place that failed, never in place of the whole page for one card. */
export function ErrorState({ title, text, onRetry, retry, size = 'page' }: Props) {
  const { t } = useTranslation('common')
  const mending = mendingOf({ title, text })
  return (
    <div role="alert">
      <StateFrame icon={CloudOff} tone="bg-red-soft text-red-text" title={title} text={text} size={size}>
        {mending && (
          <Button variant="primary" size={size === 'page' ? 'md' : 'sm'} onClick={mending.onClick}>
            {mending.label}
          </Button>
        )}
        {onRetry && (
          <Button
            icon={size === 'inline' ? undefined : RotateCw}
            variant={size === 'inline' ? 'link' : 'secondary'}
            size={size === 'page' ? 'md' : 'sm'}
            onClick={onRetry}
          >
            {retry ?? t('tryAgain', 'Try again')}
          </Button>
        )}
      </StateFrame>
    </div>
  )
}
