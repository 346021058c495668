import { TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

/** Marks a section that differs from what is saved. */
export function UnsavedChangesBadge({ hasChanges, className }: { hasChanges: boolean; className?: string }) {
  const { t } = useTranslation('common')
  if (!hasChanges) return null
  return (
    <span
      className={classes(
        'inline-flex h-5 items-center gap-1 rounded-full bg-amber-soft px-2 text-xs font-medium text-amber-text',
        className,
      )}
    >
      <TriangleAlert size={12} aria-hidden />
      {t('unsavedChanges', 'Unsaved changes')}
    </span>
  )
}
