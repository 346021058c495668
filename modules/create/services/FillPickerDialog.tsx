import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'
import { useTranslation } from 'react-i18next'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { readColor } from '~/packages/core/brand/readColor'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { brandSwatchesQuery } from '~/shared/brand/brandColors'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'

const ColorPanel = lazyPart(() => import('~/shared/ui/ColorPanel').then((file) => file.ColorPanel))

type Props = {
  open: boolean
  onOpenChange: (open: boolean) => void
  value: string | null
  onChange: (color: string) => void
  /** Takes the fill away. */
  onClear: () => void
  title?: string
}

/** The colour of something, picked in a dialog where there is no room beside it. */
export function FillPickerDialog({ open, onOpenChange, value, onChange, onClear, title }: Props) {
  const { t } = useTranslation('common')
  const { data: swatches } = useQuery(brandSwatchesQuery(useWorkspaceId()))
  if (!open) return null
  const close = () => onOpenChange(false)
  return (
    <Dialog title={title ?? t('fillPicker.title', 'Color')} onClose={close}>
      <div className="flex flex-col items-center gap-4 select-none">
        <Suspense fallback={<div className="h-60 w-60 animate-skeleton rounded-md bg-muted" />}>
          <ColorPanel value={readColor(value ?? '') ?? '#ffffff'} swatches={swatches} onChange={onChange} />
        </Suspense>
        <Button
          variant="ghost"
          onClick={() => {
            onClear()
            close()
          }}
        >
          {t('fillPicker.clear', 'No fill')}
        </Button>
      </div>
    </Dialog>
  )
}
