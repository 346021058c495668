import { ImageDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Covers the stage while a file is held over it. */
export function DropField() {
  const { t } = useTranslation('editor')
  return (
    <div className="pointer-events-none absolute inset-3 z-sticky grid place-content-center justify-items-center gap-1 rounded-xl border-2 border-dashed border-primary bg-card/80 p-4 text-center">
      <ImageDown className="mb-2 size-8 text-primary-text" aria-hidden="true" />
      <p className="font-medium">{t('canvasDrop.dropHere', 'Drop SVG or Image Here')}</p>
      <p className="text-sm text-muted-foreground">
        {t('canvasDrop.addedAtDropPosition', 'Elements will be added at drop position')}
      </p>
    </div>
  )
}
