import { BellRing, Coins, X } from 'lucide-react'
import { useState } from 'react'
import type { TimePerson } from '~/modules/people/services/timePeople'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Day } from '~/shared/ui/Day'
import { Tag } from '~/shared/ui/Tag'
import { useAskForReports, useBillableDefault } from './useTeamTime'
import { MarkedText } from '~/shared/ui/MarkedText'

/** Several people are asked for their hours at once, or made to record billable ones. */
export function People({ people }: { people: TimePerson[] }) {
  const { t } = useTranslation('time')
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const ask = useAskForReports()
  const bill = useBillableDefault()
  const ids = people.map(({ employee_id }) => employee_id).filter((id) => chosen.has(id))
  const isAll = ids.length === people.length
  const toggle = (id: string) => {
    const next = new Set(chosen)
    if (!next.delete(id)) next.add(id)
    setChosen(next)
  }
  const done = { onSuccess: () => setChosen(new Set()) }
  return (
    <section aria-label={t('people', 'People')} className="rounded-lg border">
      <header className="flex min-h-12 flex-wrap items-center gap-2 border-b px-4 py-2">
        <Checkbox
          hideLabel
          label={t('chooseAll', 'Choose everybody')}
          value={isAll || (ids.length > 0 && 'mixed')}
          onChange={() => setChosen(new Set(isAll ? [] : people.map(({ employee_id }) => employee_id)))}
        />
        <h2 className="ms-1 flex-1 text-sm font-semibold">
          {ids.length > 0 ? t('common:selected', '{{count}} selected', { count: ids.length }) : t('people', 'People')}
        </h2>
        <Button
          size="sm"
          icon={BellRing}
          disabled={ids.length === 0}
          loading={ask.isPending}
          onClick={() => ask.mutate(ids, done)}
        >
          {t('askForHours', 'Ask for hours')}
        </Button>
        {ids.length > 0 && (
          <>
            <Button size="sm" icon={Coins} onClick={() => bill.mutate({ ids, isOn: true }, done)}>
              {t('billable', 'Billable')}
            </Button>
            <Button size="sm" icon={X} onClick={() => bill.mutate({ ids, isOn: false }, done)}>
              {t('notBillable', 'Not billable')}
            </Button>
          </>
        )}
      </header>
      <ul className="divide-y">
        {people.map(({ employee_id: id, name, avatar_url, department, is_billable, asked_at }) => (
          <li key={id} className="flex min-h-11 items-center gap-3 px-4 text-sm">
            <Checkbox hideLabel label={name} value={chosen.has(id)} onChange={() => toggle(id)} />
            <Avatar name={name} url={avatar_url} size={24} />
            <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
            <span className="w-32 truncate text-muted-foreground max-md:hidden">{department}</span>
            {is_billable && <Tag color="green">{t('billable', 'Billable')}</Tag>}
            <span className="w-28 text-end text-xs text-muted-foreground">
              {asked_at && (
                <>
                  <MarkedText text={t('askedOn', 'Asked {{when}}')} values={{ when: <Day value={asked_at} /> }} />
                </>
              )}
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}
