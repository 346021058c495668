import { useDroppable } from '@dnd-kit/react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

export const topId = 'top'

/** Whoever is dropped here reports to nobody. */
export function TopPlace() {
  const { t } = useTranslation('ui-settings')
  const { ref, isDropTarget } = useDroppable({ id: topId })
  return (
    <div
      ref={ref}
      className={classes(
        'mb-2 flex h-10 items-center justify-center rounded-md border border-dashed text-xs text-subtle-foreground pointer-coarse:hidden',
        isDropTarget && 'border-primary bg-primary-soft text-primary-text',
      )}
    >
      {t('team.reporting.top', 'Drop here: reports to nobody')}
    </div>
  )
}
