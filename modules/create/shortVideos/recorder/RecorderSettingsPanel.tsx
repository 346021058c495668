import { Pencil } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeUnit } from '~/packages/core/languages/writeUnit'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { SliderTrack } from '~/shared/ui/SliderTrack'
import { Switch } from '~/shared/ui/Switch'
import { speeds, textSizes, type RecorderSettings } from './useRecorderSettings'

type Props = {
  settings: RecorderSettings
  onChange: (settings: RecorderSettings) => void
  /** Names of cameras are known once one was allowed. */
  stream: MediaStream | undefined
  /** Off in a pause: the film goes on with the camera it began with. */
  hasCameras: boolean
  onEdit: () => void
}

const countdowns = ['0', '3', '10']

/** How text and camera are set, before a take and in its pauses. */
export function RecorderSettingsPanel({ settings, onChange, stream, hasCameras, onEdit }: Props) {
  const { t, i18n } = useTranslation('glinto')
  const cameras = useQuery({
    queryKey: ['cameras', stream?.id],
    queryFn: async () => {
      const devices = await navigator.mediaDevices.enumerateDevices()
      return devices.flatMap(({ kind, deviceId, label }) =>
        kind === 'videoinput' && deviceId ? [{ value: deviceId, label: label || t('recorder.camera', 'Camera') }] : [],
      )
    },
    enabled: stream !== undefined,
    networkMode: 'always',
  })
  const current = stream?.getVideoTracks()[0]?.getSettings().deviceId
  return (
    <div className="grid gap-5">
      <div className="flex h-7 items-center">
        <h2 className="flex-1 text-sm font-semibold">{t('post.script', 'Script')}</h2>
        <Button size="sm" variant="ghost" icon={Pencil} onClick={onEdit}>
          {t('post.change', 'Edit')}
        </Button>
      </div>
      <LabelledSlider
        label={t('recorder.speed', 'Speed')}
        shown={t('recorder.words', '{{count}} words a minute', { count: settings.speed })}
        value={settings.speed}
        bounds={speeds}
        onChange={(speed) => onChange({ ...settings, speed })}
      />
      <LabelledSlider
        label={t('recorder.textSize', 'Text size')}
        shown={String(settings.textSize)}
        value={settings.textSize}
        bounds={textSizes}
        onChange={(textSize) => onChange({ ...settings, textSize })}
      />
      <Switch
        label={t('recorder.mirror', 'Mirror text')}
        value={settings.isMirrored}
        onChange={(isMirrored) => onChange({ ...settings, isMirrored })}
      />
      <div className="grid gap-4 border-t pt-5">
        <h2 className="text-sm font-semibold">{t('recorder.camera', 'Camera')}</h2>
        {hasCameras && cameras.data && cameras.data.length > 0 && (
          <Select
            label={t('recorder.camera', 'Camera')}
            hideLabel
            inset
            options={cameras.data}
            value={current}
            onChange={(camera) => onChange({ ...settings, camera })}
          />
        )}
        <div className="flex items-center justify-between gap-4 text-sm">
          <span aria-hidden>{t('recorder.countdown', 'Countdown')}</span>
          <SegmentedRadioGroup
            label={t('recorder.countdown', 'Countdown')}
            hideLabel
            size="sm"
            options={countdowns.map((value) => ({
              value,
              label: value === '0' ? t('recorder.off', 'Off') : writeUnit(Number(value), 'second', i18n.language),
            }))}
            value={String(settings.countdown)}
            onChange={(value) => onChange({ ...settings, countdown: Number(value) })}
          />
        </div>
      </div>
    </div>
  )
}

type SliderProps = {
  label: string
  shown: string
  value: number
  bounds: { min: number; max: number; step: number }
  onChange: (value: number) => void
}

function LabelledSlider({ label, shown, value, bounds, onChange }: SliderProps) {
  return (
    <div className="grid gap-1">
      <div className="flex text-sm" aria-hidden>
        <span className="flex-1">{label}</span>
        <span className="tnum text-muted-foreground">{shown}</span>
      </div>
      <SliderTrack {...{ label, value, onChange }} {...bounds} />
    </div>
  )
}
