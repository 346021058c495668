import { Pin } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { pinned: boolean; onClick: () => void }

/** Keeps a panel beside the stage, or lets it float over it until somebody goes on there. */
export function SidebarPinButton({ pinned, onClick }: Props) {
  const { t } = useTranslation('editor')
  return (
    <IconButton
      size="sm"
      icon={Pin}
      aria-pressed={pinned}
      label={pinned ? t('panels.unpin', 'Unpin panel') : t('panels.pin', 'Pin panel')}
      onClick={onClick}
    />
  )
}
