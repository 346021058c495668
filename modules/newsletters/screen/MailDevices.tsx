import { Mail, Monitor, Smartphone, Type } from 'lucide-react'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import type { MailView } from './NewsletterStage'

/** On what the mail is looked at; the last two are mail programs that know less. */
export function MailDevices({ shown, onShow }: { shown: MailView; onShow: (view: MailView) => void }) {
  const { t } = useTranslation('newsletter')
  const { view } = usePageEditor()
  const device = useObservable(view.device)
  const isWide = useMatchMedia('(min-width: 768px)')
  // Long words of some languages would lie over the buttons beside them.
  const hasRoom = useMatchMedia('(min-width: 1600px)')
  return (
    <SegmentedRadioGroup
      hideLabel
      size="sm"
      isShortOnPhones
      isIconsOnly={!hasRoom}
      label={t('common:deviceToolbar.label', 'Device')}
      value={shown === 'build' ? device : shown}
      onChange={(next) => {
        if (next === 'simple' || next === 'text') return onShow(next)
        view.device.set(next)
        return onShow('build')
      }}
      options={[
        // On a phone the name of the mail needs its room.
        ...(isWide
          ? [{ value: 'desktop' as const, label: t('common:deviceToolbar.desktop', 'Desktop'), icon: Monitor }]
          : []),
        { value: 'mobile', label: t('common:deviceToolbar.mobile', 'Phone'), icon: Smartphone },
        { value: 'simple', label: t('devices.simple', 'Simple'), icon: Mail },
        { value: 'text', label: t('devices.text', 'Text only'), icon: Type },
      ]}
    />
  )
}
