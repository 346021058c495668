import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NumberField } from '~/shared/ui/NumberField'
import { Switch } from '~/shared/ui/Switch'

export type Speed = { batch_size: number; send_rate_per_sec: number; personalization_enabled: boolean }

type Props = { value: Speed; onChange: (speed: Speed) => void }

/** How fast the mails leave, and whether each has the name of its reader. */
export function SpeedFields({ value, onChange }: Props) {
  const { t } = useTranslation('marketing')
  return (
    <div className="grid grid-cols-2 items-start gap-3 border-t pt-4">
      <NumberField
        label={t('batch', 'Mails at a time')}
        min={1}
        max={1000}
        value={value.batch_size}
        onChange={(batch_size) => onChange({ ...value, batch_size: batch_size ?? 100 })}
      />
      <NumberField
        label={t('rate', 'Mails a second')}
        min={1}
        max={500}
        value={value.send_rate_per_sec}
        onChange={(send_rate_per_sec) => onChange({ ...value, send_rate_per_sec: send_rate_per_sec ?? 50 })}
      />
      <div className="col-span-2">
        <Switch
          label={t('personal', 'Fill in the names of the readers')}
          value={value.personalization_enabled}
          onChange={(personalization_enabled) => onChange({ ...value, personalization_enabled })}
        />
      </div>
    </div>
  )
}
