import { CircleCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tooltip } from '~/shared/ui/Tooltip'
import { usePwaInstall } from './usePwaInstall'

/** Tells in a browser that the application lies on this device already. */
export function AppInstalledBadge() {
  const { t } = useTranslation()
  const { isInstalled, isInstalledApp } = usePwaInstall()
  if (isInstalled || !isInstalledApp) return null
  return (
    <Tooltip
      side="bottom"
      text={t('pwa.appInstalledTooltip', 'This app is installed — open it from your Dock or Taskbar.')}
    >
      <span className="inline-flex items-center gap-1.5 text-sm font-medium text-green-text">
        <CircleCheck size={16} aria-hidden />
        {t('pwa.appInstalled', 'App installed')}
      </span>
    </Tooltip>
  )
}
