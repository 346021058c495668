import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { label: string; icon: LucideIcon; onClick: () => void; disabled?: boolean; active?: boolean }

/** Something that is on a toolbar, or can be put there. */
export function ToolbarToggleButton({ label, icon, onClick, disabled, active = false }: Props) {
  const { t } = useTranslation('editor')
  return (
    <IconButton
      icon={icon}
      label={active ? `${label} ${t('i18n.clickToRemove', '(click to remove)')}` : label}
      variant={active ? 'primary' : 'secondary'}
      disabled={disabled}
      onClick={onClick}
      tooltipSide="bottom"
    />
  )
}
