import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { Combobox } from '~/shared/ui/Combobox'
import type { OptionFieldLook } from '~/shared/ui/OptionField'
import { useNow } from '~/shared/ui/useNow'
import { zoneOptions } from './zoneOptions'

type Props = OptionFieldLook & { value: string | null; onChange: (zone: string | null) => void }

/** Time zones from west to east, each with its time now. */
export function TimeZoneField({ value, onChange, ...look }: Props) {
  const { i18n } = useTranslation()
  const now = useNow()
  const own = value ?? browserZone()
  const options = useMemo(
    () =>
      zoneOptions(now, own).map((option) => ({
        ...option,
        note: now.toLocaleTimeString(i18n.language, { timeStyle: 'short', timeZone: option.value }),
      })),
    [i18n.language, now, own],
  )
  return <Combobox {...look} options={options} value={own} onChange={onChange} />
}
