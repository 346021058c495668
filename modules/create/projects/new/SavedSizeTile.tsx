import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import type { CustomSize } from '~/modules/create/services/sizes/pageSize'
import { SizeTile } from '~/modules/create/services/sizes/SizeTile'

type Props = {
  size: CustomSize
  isChosen: boolean
  onChoose: () => void
  /** Only for whoever may remove it. */
  onRemove?: () => void
}

/** A size that somebody has kept. */
export function SavedSizeTile({ size, isChosen, onChoose, onRemove }: Props) {
  const { t } = useTranslation('projects')
  return (
    <SizeTile size={size} name={size.label} isChosen={isChosen} onChoose={onChoose}>
      {onRemove && (
        <span className="absolute end-1.5 top-1/2 -translate-y-1/2 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100">
          <IconButton
            icon={X}
            size="xs"
            label={t('projects.removeSavedSize', 'Remove saved size')}
            onClick={onRemove}
          />
        </span>
      )}
    </SizeTile>
  )
}
