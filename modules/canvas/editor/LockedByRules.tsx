import { Lock } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What the template of a design closes: to be seen, and not to be used. */
export function LockedByRules({ isLocked, children }: { isLocked: boolean; children: ReactNode }) {
  const { t } = useTranslation('editor')
  if (!isLocked) return children
  return (
    <fieldset disabled className="grid min-w-0 gap-2">
      <p className="flex items-start gap-1.5 text-xs text-muted-foreground">
        <Lock size={12} aria-hidden className="mt-0.5 shrink-0" />
        {t('restricted.byTemplate', 'This design’s template does not allow it.')}
      </p>
      <div className="grid min-w-0 gap-2 opacity-60">{children}</div>
    </fieldset>
  )
}
