import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useHrCompany } from '~/modules/people/services/useHrCompany'
import { usePlaceOfWork } from '~/modules/people/services/usePlaceOfWork'
import { useSetupRows } from '~/modules/people/setup/useSetupRows'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { Select } from '~/shared/ui/Select'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useDayName } from '~/shared/ui/useDayName'
import { useToday } from '~/shared/ui/useToday'
import { findHolidays, type FoundHoliday } from './publicHolidays'

type Known = { id: string; country_code: string; holiday_date: string }

/** Finds the free days of a country and year, and keeps those that are ticked. */
export function PublicHolidaysImport({ known, onClose }: { known: Known[]; onClose: () => void }) {
  const { t, i18n } = useTranslation('hrSetup')
  const thisYear = Number(useToday().slice(0, 4))
  const { entities } = useWorkspaceEntities()
  const [chosen] = useHrCompany()
  const company = entities.find(({ id }) => id === chosen) ?? entities[0]
  const home = usePlaceOfWork()(company).country
  const [picked, setCountry] = useState<string | null>()
  const country = picked ?? home
  // Whoever has this year's is here for those of the next one.
  const isNext = known.some(({ holiday_date }) => holiday_date.startsWith(String(thisYear)))
  const [year, setYear] = useState(String(isNext ? thisYear + 1 : thisYear))
  const [left, setLeft] = useState<ReadonlySet<string>>(new Set())
  const query = useQuery({
    queryKey: ['found-holidays', country, year, i18n.language],
    queryFn: async () => (await findHolidays(country ?? '', Number(year))) ?? null,
    enabled: country !== null,
    retry: false,
    gcTime: 0,
  })
  const { save } = useSetupRows('public_holidays')
  const ids = new Map(known.map((one) => [`${one.country_code} ${one.holiday_date}`, one.id]))
  const taken = query.data?.filter(({ date }) => !left.has(date)) ?? []
  const keep = () => {
    const rows = taken.map(({ date, name }) => ({
      id: ids.get(`${country} ${date}`) ?? crypto.randomUUID(),
      country_code: country ?? '',
      holiday_date: date,
      name: t(name.key, name.english),
    }))
    save.mutate(rows, { onSuccess: onClose })
  }
  const years = [thisYear - 1, thisYear, thisYear + 1, thisYear + 2].map(String)
  return (
    <Dialog
      title={t('holidays.import', 'Import public holidays')}
      onClose={onClose}
      action={{
        label: t('holidays.keep', {
          defaultValue_one: 'Import {{count}} holiday',
          defaultValue_other: 'Import {{count}} holidays',
          count: taken.length,
        }),
        disabled: taken.length === 0,
        loading: save.isPending,
        onClick: keep,
      }}
    >
      <div className="grid grid-cols-[1fr_112px] gap-4">
        <Combobox
          label={t('country', 'Country')}
          options={countryOptions(i18n.language)}
          value={country}
          onChange={(next) => (setCountry(next), setLeft(new Set()))}
        />
        <Select
          label={t('year', 'Year')}
          options={years.map((one) => ({ value: one, label: one }))}
          value={year}
          onChange={(next) => (setYear(next), setLeft(new Set()))}
        />
      </div>
      <div className="mt-5 min-h-64">
        {country && query.isFetching && <Skeleton size="panel" />}
        {query.isError && !query.isFetching && (
          <Problem>
            {t('holidays.notFetched', 'Could not fetch holidays — check your connection and try again.')}
          </Problem>
        )}
        {query.data === null && (
          <p className="text-sm text-muted-foreground">
            {t(
              'holidays.notConnected',
              'The holidays of this country are not known here, and no service for them is connected.',
            )}
          </p>
        )}
        {query.data && <Found holidays={query.data} left={left} onChange={setLeft} />}
      </div>
    </Dialog>
  )
}

type FoundProps = { holidays: FoundHoliday[]; left: ReadonlySet<string>; onChange: (left: ReadonlySet<string>) => void }

function Found({ holidays, left, onChange }: FoundProps) {
  const { t } = useTranslation('hrSetup')
  const dayName = useDayName()
  return (
    <ul className="grid gap-2.5">
      {holidays.map(({ date, name }) => (
        <li key={date} className="flex items-center gap-4 text-sm">
          <span className="flex min-w-0 flex-1">
            <Checkbox
              label={t(name.key, name.english)}
              value={!left.has(date)}
              onChange={(isOn) => onChange(new Set(isOn ? [...left].filter((one) => one !== date) : [...left, date]))}
            />
          </span>
          <span className="tnum text-muted-foreground">{dayName(date)}</span>
        </li>
      ))}
    </ul>
  )
}
