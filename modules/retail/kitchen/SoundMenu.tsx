import { colon } from '~/packages/core/languages/colon'
import { Play, Volume2, VolumeX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import type { useOrderSounds } from './useOrderSounds'

/** How new orders are heard here. Choosing a sound plays it. */
export function SoundMenu({ sounds }: { sounds: ReturnType<typeof useOrderSounds> }) {
  const { t } = useTranslation('retail')
  const { settings, soundTypes } = sounds
  const { enabled, soundType, urgentOnly, volume } = settings
  const options = soundTypes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))
  const chosen = options.find(({ value }) => value === soundType)?.label
  return (
    <Popover
      align="end"
      label={t('sound.title', 'Sound of new orders')}
      trigger={
        <Button
          icon={enabled ? Volume2 : VolumeX}
          aria-label={`${t('sound.title', 'Sound of new orders')}${colon()}${enabled ? chosen : t('sound.off', 'Off')}`}
        >
          {enabled ? chosen : t('sound.off', 'Off')}
        </Button>
      }
    >
      <div className="grid gap-4">
        <Switch label={t('sound.on', 'Ring for new orders')} value={enabled} onChange={sounds.setEnabled} />
        <Select
          label={t('sound.which', 'Sound')}
          options={options}
          value={soundType}
          onChange={(next) => {
            sounds.setSoundType(next)
            sounds.playSoundType(next)
          }}
        />
        <Slider
          label={t('sound.volume', 'Volume')}
          unit="%"
          value={Math.round(volume * 100)}
          onChange={(next) => sounds.setVolume(next / 100)}
        />
        <Switch label={t('sound.urgentOnly', 'Urgent only')} value={urgentOnly} onChange={sounds.setUrgentOnly} />
        <Button icon={Play} onClick={sounds.testSound}>
          {t('sound.test', 'Try it')}
        </Button>
      </div>
    </Popover>
  )
}
