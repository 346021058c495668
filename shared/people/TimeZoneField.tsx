import { queryOptions, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { browserZone, knownZone } from '~/packages/core/calendar/zonedTime'
import { Combobox } from '~/shared/ui/Combobox'
import type { OptionFieldLook } from '~/shared/ui/OptionField'
import { useNow } from '~/shared/ui/useNow'
import { zoneOptions } from './zoneOptions'

type Props = OptionFieldLook & {
  value: string | null
  onChange: (zone: string | null) => void
  /** Without one it stays empty, and doesn't show the browser's. */
  isOptional?: boolean
}

const citiesQuery = queryOptions({
  queryKey: ['time-zone-cities'],
  queryFn: async () => (await import('~/packages/core/calendar/timeZoneCities')).cityNamesByZone(),
  staleTime: Infinity,
})

/** Time zones from west to east, each with its time now. */
export function TimeZoneField({ value, onChange, isOptional, ...look }: Props) {
  const { i18n } = useTranslation()
  const now = useNow()
  const own = knownZone(value) ?? browserZone()
  const { data: cities } = useQuery(citiesQuery)
  const options = useMemo(
    () =>
      zoneOptions(now, own, cities).map((option) => ({
        ...option,
        note: now.toLocaleTimeString(i18n.language, { timeStyle: 'short', timeZone: option.value }),
      })),
    [i18n.language, now, own, cities],
  )
  return <Combobox {...look} options={options} value={isOptional ? value : own} onChange={onChange} />
}
