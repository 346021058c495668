/*
 * Draws a yes or a no as a small round mark.
 */
import { Check, Minus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

export function PermissionMark({ isAllowed }: { isAllowed: boolean }) {
  const { t } = useTranslation('chat')
  // The icons carry the answer as a label, because shape and colour alone tell a screen reader
  // nothing.
  return isAllowed ? (
    <span className="inline-flex size-5 items-center justify-center rounded-full bg-green-soft text-green-text">
      <Check size={14} aria-label={t('admin.yes', 'Yes')} />
    </span>
  ) : (
    <span className="inline-flex size-5 items-center justify-center rounded-full bg-muted text-subtle-foreground">
      <Minus size={14} aria-label={t('admin.no', 'No')} />
    </span>
  )
}
