import { Monitor, Smartphone, Tablet } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SegmentedRadioGroup } from './SegmentedRadioGroup'

/** What a preview can be looked at on, with the width of its window. */
export const previewDevices = [
  { id: 'desktop', icon: Monitor, width: 1280 },
  { id: 'tablet', icon: Tablet, width: 768 },
  { id: 'mobile', icon: Smartphone, width: 375 },
] as const

export type PreviewDevice = (typeof previewDevices)[number]['id']

type Props = { device: PreviewDevice; onDeviceChange: (id: PreviewDevice) => void }

/** Switches a preview between the sizes of devices. */
export function DeviceToolbar({ device, onDeviceChange }: Props) {
  const { t } = useTranslation('common')
  const labels: Record<PreviewDevice, string> = {
    desktop: t('deviceToolbar.desktop', 'Desktop'),
    tablet: t('deviceToolbar.tablet', 'Tablet'),
    mobile: t('deviceToolbar.mobile', 'Phone'),
  }
  return (
    <SegmentedRadioGroup
      label={t('deviceToolbar.label', 'Device')}
      hideLabel
      size="sm"
      isShortOnPhones
      options={previewDevices.map(({ id, icon }) => ({ value: id, label: labels[id], icon }))}
      value={device}
      onChange={onDeviceChange}
    />
  )
}
