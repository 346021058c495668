import { ArrowRight, CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

export type AskErrorAction = { id: string; label: string }
export type AskError = { message: string; detail?: string; actions?: AskErrorAction[] }

type Props = { error: AskError; onAction?: (action: AskErrorAction) => void }

export function AskErrorBubble({ error: { message, detail, actions = [] }, onAction }: Props) {
  const { t } = useTranslation('common')
  const [isShown, setShown] = useState(true)
  return (
    <div role="alert" className="rounded-lg border bg-card p-3 text-sm">
      <p className="flex gap-2">
        <CircleAlert size={16} className="mt-0.5 shrink-0 text-red-text" aria-hidden />
        <span className="min-w-0 wrap-break-word">{message}</span>
      </p>
      {(detail || (onAction && actions.length > 0)) && (
        <div className="mt-2 flex flex-wrap items-center gap-2 ps-6">
          {onAction &&
            actions.map((action) => (
              <Button key={action.id} size="xs" trailingIcon={ArrowRight} onClick={() => onAction(action)}>
                {action.label}
              </Button>
            ))}
          {detail && (
            <Button size="xs" variant="ghost" aria-expanded={isShown} onClick={() => setShown(!isShown)}>
              {isShown ? t('home.ask.hideDetails', 'Hide details') : t('home.ask.showDetails', 'Show details')}
            </Button>
          )}
        </div>
      )}
      {detail && isShown && (
        <pre className="mt-2 max-h-32 overflow-y-auto rounded-md bg-muted p-2 font-mono text-xs whitespace-pre-wrap wrap-break-word">
          {detail}
        </pre>
      )}
    </div>
  )
}
