import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { Combobox } from '~/shared/ui/Combobox'
import { useNow } from '~/shared/ui/useNow'

type Props = { label: string; help?: string; value: string | null; onChange: (zone: string | null) => void }

/** Time zones by their cities, each with its time now. */
export function TimeZoneField({ value, onChange, ...words }: Props) {
  const { i18n } = useTranslation()
  const now = useNow()
  const options = useMemo(() => {
    return [...new Set([browserZone(), ...Intl.supportedValuesOf('timeZone')])].map((zone) => ({
      value: zone,
      label: zone.replaceAll('_', ' ').replaceAll('/', ' / '),
      note: now.toLocaleTimeString(i18n.language, { timeStyle: 'short', timeZone: zone }),
    }))
  }, [i18n.language, now])
  return <Combobox {...words} options={options} value={value ?? browserZone()} onChange={onChange} />
}
