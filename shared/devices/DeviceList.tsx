import { Monitor, Smartphone, Tablet } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import { deviceName, devicePlace, formatLastActive, type Device } from './devices'
import { useCurrentDeviceId } from './useCurrentDeviceId'

type Props<Row extends Device> = {
  devices: Row[]
  /** Whose it is, where the list shows several people. */
  owner?: (device: Row) => ReactNode
  /** The one that is being signed out. */
  endingId?: string
  onEnd: (device: Row) => void
}

const icons: Record<string, typeof Monitor> = { phone: Smartphone, tablet: Tablet }

/** Devices on which people are signed in, each with a way to end that. This browser has none, and stands first among one's own. */
export function DeviceList<Row extends Device>({ devices, owner, endingId, onEnd }: Props<Row>) {
  const { t, i18n } = useTranslation('ui-settings')
  const now = useNow()
  const currentId = useCurrentDeviceId()
  const place = (device: Row) => (!owner && device.id === currentId ? 0 : 1)
  return (
    <ul className="divide-y">
      {devices
        .toSorted((a, b) => place(a) - place(b))
        .map((device) => {
          const Icon = icons[device.device_type ?? ''] ?? Monitor
          const name = deviceName(device, t)
          const isCurrent = device.id === currentId
          const words = [devicePlace(device, i18n.language), formatLastActive(device.last_activity_at, t, now)]
          return (
            <li key={device.id} className="flex min-h-12 items-center gap-3 py-2 text-sm">
              <Icon size={18} className="shrink-0 text-subtle-foreground" aria-hidden />
              <div className="min-w-0 flex-1">
                {owner && <p className="truncate font-medium">{owner(device)}</p>}
                <p className="flex flex-wrap items-center gap-x-2 gap-y-1">
                  <span className={owner ? 'text-muted-foreground' : 'font-medium'}>{name}</span>
                  {isCurrent && <Tag color="green">{t('security.thisDevice', 'This device')}</Tag>}
                  {device.is_suspicious && <Tag color="orange">{t('security.newCountry', 'New country')}</Tag>}
                </p>
                <p className="text-xs text-muted-foreground">{words.filter(Boolean).join(' · ')}</p>
              </div>
              {!isCurrent && (
                <Button
                  size="sm"
                  loading={device.id === endingId}
                  disabled={endingId !== undefined}
                  aria-label={t('security.signOutNamed', 'Sign out {{name}}', { name })}
                  onClick={() => onEnd(device)}
                >
                  {t('security.signOutDevice', 'Sign out')}
                </Button>
              )}
            </li>
          )
        })}
    </ul>
  )
}
