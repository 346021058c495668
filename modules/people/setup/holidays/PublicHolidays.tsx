import { useQuery } from '@tanstack/react-query'
import { Download, PartyPopper, X } from 'lucide-react'
import { useState } from 'react'
import { holidaysQuery } from '~/modules/people/services/hrRules'
import { useSetupRows } from '~/modules/people/setup/useSetupRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { useDayName } from '~/shared/ui/useDayName'
import { PublicHolidaysImport } from './PublicHolidaysImport'

type Kept = AnswerOf<typeof holidaysQuery>

/** Days on which nobody works, by country. */
export function PublicHolidays() {
  const { t, i18n } = useTranslation('hrSetup')
  const query = useQuery(holidaysQuery(useWorkspaceId()))
  const [isOpen, setOpen] = useState(false)
  const names = new Intl.DisplayNames(i18n.language, { type: 'region' })
  const button = (
    <Button icon={Download} onClick={() => setOpen(true)}>
      {t('holidays.import', 'Import public holidays')}
    </Button>
  )
  return (
    <>
      <QueryView
        query={query}
        errorTitle={t('holidays.failed', 'The public holidays could not be loaded')}
        empty={
          <EmptyState
            icon={PartyPopper}
            title={t('holidays.empty', 'No public holidays yet')}
            text={t('holidays.use', 'Everybody in the country has them off, and they use up no leave')}
            actions={button}
          />
        }
      >
        {(all) => (
          <div className="grid gap-4">
            <div className="flex justify-end">{button}</div>
            {groupsOf(all).map(({ country, year, days }) => (
              <Card key={`${country} ${year}`} title={`${names.of(country) ?? country} ${year}`} count={days.length}>
                <Days days={days} />
              </Card>
            ))}
          </div>
        )}
      </QueryView>
      {isOpen && <PublicHolidaysImport known={query.data ?? []} onClose={() => setOpen(false)} />}
    </>
  )
}

/** Those of one country and year together, the latest year first. */
function groupsOf(all: Kept) {
  const keyOf = ({ country_code, holiday_date }: Kept[number]) => `${holiday_date.slice(0, 4)} ${country_code}`
  return [...new Set(all.map(keyOf))]
    .toSorted((a, b) => b.localeCompare(a))
    .map((key) => ({ year: key.slice(0, 4), country: key.slice(5), days: all.filter((one) => keyOf(one) === key) }))
}

function Days({ days }: { days: Kept }) {
  const { t } = useTranslation('hrSetup')
  const dayName = useDayName()
  const { remove } = useSetupRows('public_holidays')
  return (
    <ul className="divide-y border-t">
      {days.map(({ id, name, holiday_date }) => (
        <li key={id} className="flex h-10 items-center gap-3 ps-4 pe-2 text-sm">
          <span className="min-w-0 flex-1 truncate">{name}</span>
          <span className="tnum text-muted-foreground">{dayName(holiday_date)}</span>
          <IconButton
            icon={X}
            size="sm"
            label={t('holidays.remove', 'Remove {{name}}', { name })}
            onClick={() => remove.mutate(id)}
          />
        </li>
      ))}
    </ul>
  )
}
