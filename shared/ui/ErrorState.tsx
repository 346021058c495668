import { CloudOff, RotateCw } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Button } from './Button'

type Props = {
  title: string
  text?: string
  onRetry?: () => void
}

export function ErrorState({ title, text, onRetry }: Props) {
  const { t } = useTranslation('common')
  return (
    <div role="alert" className="mx-auto flex max-w-72 flex-col items-center py-12 text-center">
      <span className="flex size-11 items-center justify-center rounded-lg bg-red-soft text-red-text">
        <CloudOff size={20} aria-hidden />
      </span>
      <h2 className="heading mt-4 text-lg">{title}</h2>
      {text && <p className="mt-1 text-sm text-muted-foreground">{text}</p>}
      {onRetry && (
        <div className="mt-4">
          <Button icon={RotateCw} onClick={onRetry}>
            {t('tryAgain', 'Try again')}
          </Button>
        </div>
      )}
    </div>
  )
}
