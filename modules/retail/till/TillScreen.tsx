import { useQuery } from '@tanstack/react-query'
import { Banknote, Plus } from 'lucide-react'
import { useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { ClosedTillDialog } from './ClosedTillDialog'
import { tillMovementsQuery, tillsQuery, tillSumsQuery, type Till } from './tillData'
import { CloseTillDialog, MoveCashDialog, OpenTillDialog, TillSumList } from './TillDialogs'
import { TillMovementRow } from './TillMovementRow'
import { MarkedText } from '~/shared/ui/MarkedText'

/** The money in the drawers: what belongs there, what came and went, and how the last days ended. */
export function TillScreen() {
  const { t } = useTranslation('retail')
  const [isOpening, setOpening] = useState(false)
  return (
    <VenuePage
      title={t('till.title', 'Till')}
      actions={() => (
        <Button icon={Plus} onClick={() => setOpening(true)}>
          {t('till.open', 'Open till')}
        </Button>
      )}
    >
      {(venue) => (
        <>
          <Tills key={venue.id} venue={venue} onOpen={() => setOpening(true)} />
          {isOpening && <OpenTillDialog venue={venue} onClose={() => setOpening(false)} />}
        </>
      )}
    </VenuePage>
  )
}

function Tills({ venue, onOpen }: { venue: Venue; onOpen: () => void }) {
  const { t } = useTranslation('retail')
  const [params, setParams] = useSearchParams()
  const opened = params.get('till')
  const tills = useQuery(tillsQuery(venue.workspace_id, venue.id))
  const movements = useQuery(tillMovementsQuery(venue.workspace_id, venue.id))
  return (
    <QueryView
      query={tills}
      errorTitle={t('till.failed', 'The tills could not be loaded')}
      empty={
        <EmptyState
          icon={Banknote}
          title={t('till.empty', 'No till yet')}
          text={t('till.emptyText', 'Open one with the money that is in the drawer. The first sale opens one, too')}
          actions={
            <Button variant="primary" onClick={onOpen}>
              {t('till.open', 'Open till')}
            </Button>
          }
        />
      }
    >
      {(all) => {
        const open = all.filter(({ closed_at }) => !closed_at)
        const closed = all.filter(({ closed_at }) => closed_at)
        return (
          <div className="grid max-w-page items-start gap-6 lg:grid-cols-2">
            <div className="grid gap-4">
              {open.length === 0 && (
                <p className="text-sm text-muted-foreground">{t('till.noneOpen', 'No till is open')}</p>
              )}
              {open.map((till) => (
                <OpenTill key={till.id} till={till} />
              ))}
              {closed.length > 0 && <ClosedTills tills={closed} />}
              {opened && (
                <ClosedTillDialog key={opened} tillId={opened} onClose={() => setParams({}, { replace: true })} />
              )}
            </div>
            <section aria-label={t('till.movements', 'Money in and out')}>
              <h2 className="heading text-lg">{t('till.movements', 'Money in and out')}</h2>
              <QueryView
                query={movements}
                size="panel"
                empty={
                  <p className="mt-2 text-sm text-muted-foreground">
                    {t('till.noMovements', 'Nothing has been put in or taken out yet')}
                  </p>
                }
              >
                {(rows) => (
                  <ul className="mt-1 divide-y">
                    {rows.map((movement) => (
                      <TillMovementRow
                        key={movement.id}
                        movement={movement}
                        staffName={all.find(({ id }) => id === movement.shiftId)?.staff_name}
                        currency={venue.currency}
                      />
                    ))}
                  </ul>
                )}
              </QueryView>
            </section>
          </div>
        )
      }}
    </QueryView>
  )
}

function OpenTill({ till }: { till: Till }) {
  const { t } = useTranslation('retail')
  const sums = useQuery(tillSumsQuery(till.id))
  const [act, setAct] = useState<'pay_in' | 'pay_out' | 'close'>()
  const close = () => setAct(undefined)
  return (
    <Card title={t('common:tillManagement.staffTill', "{{name}}'s Till", { name: till.staff_name })}>
      <div className="px-4 pb-4">
        <p className="mb-2 text-xs text-muted-foreground">
          <MarkedText
            text={t('till.since', 'Open since {{when}}')}
            values={{ when: <Moment value={till.opened_at} /> }}
          />
        </p>
        <QueryView query={sums} size="panel">
          {(known) => <TillSumList till={till} sums={known} />}
        </QueryView>
        <div className="mt-3 flex flex-wrap gap-2">
          <Button onClick={() => setAct('pay_in')}>{t('till.payIn', 'Put money in')}</Button>
          <Button onClick={() => setAct('pay_out')}>{t('till.payOut', 'Take money out')}</Button>
          <span className="flex-1" />
          <Button variant="primary" onClick={() => setAct('close')}>
            {t('till.close', 'Close till')}
          </Button>
        </div>
      </div>
      {(act === 'pay_in' || act === 'pay_out') && <MoveCashDialog till={till} type={act} onClose={close} />}
      {act === 'close' && <CloseTillDialog till={till} onClose={close} />}
    </Card>
  )
}

function ClosedTills({ tills }: { tills: Till[] }) {
  const { t, i18n } = useTranslation('retail')
  const money = (sum: number | null, currency: string) => writeExactly(sum ?? 0, currency, i18n.language)
  return (
    <section aria-label={t('till.closed', 'Closed tills')} className="mt-2 overflow-x-auto">
      <h2 className="heading text-lg">{t('till.closed', 'Closed tills')}</h2>
      <table className="mt-1 w-full text-sm">
        <thead className="text-xs text-muted-foreground">
          <tr className="h-9 border-b text-end *:font-medium">
            <th className="text-start">{t('till.closedAt', 'Closed')}</th>
            <th className="text-end">{t('till.expected', 'Expected')}</th>
            <th className="text-end">{t('till.counted', 'Counted')}</th>
            <th className="text-end">{t('till.difference', 'Difference')}</th>
          </tr>
        </thead>
        <tbody>
          {tills.map((till) => (
            <tr key={till.id} className="tnum h-11 border-b text-end">
              <td className="text-start">
                <Link to={`?till=${till.id}`} className="touch-target relative font-medium hover:underline">
                  {till.staff_name}
                </Link>
                <span className="block text-xs text-muted-foreground">
                  {till.closed_at && <Moment value={till.closed_at} />}
                </span>
              </td>
              <td>{money(till.expected, till.currency)}</td>
              <td>{money(till.counted, till.currency)}</td>
              <td className={classes('font-medium', till.difference ? 'text-amber-text' : 'text-muted-foreground')}>
                {money(till.difference, till.currency)}
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  )
}
