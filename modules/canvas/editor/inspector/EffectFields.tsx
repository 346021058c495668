import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { title: string; /** Absent where it must stay. */ onRemove?: () => void; children: ReactNode }

/** One effect that is on, with all that can be set of it. */
export function EffectFields({ title, onRemove, children }: Props) {
  const { t } = useTranslation('editor')
  return (
    <fieldset aria-label={title} className="grid min-w-0 gap-2">
      <div className="flex h-7 items-center">
        <span className="min-w-0 flex-1 truncate text-sm text-muted-foreground">{title}</span>
        {onRemove && (
          <IconButton
            size="sm"
            icon={X}
            label={t('effects.remove', 'Remove {{name}}', { name: title })}
            onClick={onRemove}
          />
        )}
      </div>
      {children}
    </fieldset>
  )
}
