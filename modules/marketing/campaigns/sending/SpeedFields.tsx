import { useQuery } from '@tanstack/react-query'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NumberField } from '~/shared/ui/NumberField'
import { Switch } from '~/shared/ui/Switch'

export type Speed = {
  batch_size: number
  send_rate_per_sec: number
  personalization_enabled: boolean
  ai_translate: boolean
}

type Props = { value: Speed; onChange: (speed: Speed) => void }

/** How fast the mails leave, and whether each has the name of its reader. */
export function SpeedFields({ value, onChange }: Props) {
  const { t } = useTranslation('marketing')
  const { data: hasProvider } = useQuery(aiProviderQuery)
  return (
    <div className="grid grid-cols-2 items-start gap-3 border-t pt-4">
      <NumberField
        label={t('batch', 'Emails at a time')}
        decimals={0}
        min={1}
        max={1000}
        value={value.batch_size}
        onChange={(batch_size) => onChange({ ...value, batch_size: batch_size ?? 100 })}
      />
      <NumberField
        label={t('rate', 'Emails per second')}
        decimals={0}
        min={1}
        max={500}
        value={value.send_rate_per_sec}
        onChange={(send_rate_per_sec) => onChange({ ...value, send_rate_per_sec: send_rate_per_sec ?? 50 })}
      />
      <div className="col-span-2 grid gap-3">
        <Switch
          label={t('personal', 'Fill in the names of the readers')}
          value={value.personalization_enabled}
          onChange={(personalization_enabled) => onChange({ ...value, personalization_enabled })}
        />
        {hasProvider && (
          <Switch
            label={t('translate', 'Translate for each reader')}
            help={t('translateHelp', 'Into the language noted on their contact')}
            value={value.ai_translate}
            onChange={(ai_translate) => onChange({ ...value, ai_translate })}
          />
        )}
      </div>
    </div>
  )
}
