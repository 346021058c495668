import { writePercent } from '~/packages/core/languages/writePercent'
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Download, PiggyBank } from 'lucide-react'
import { useState } from 'react'
import { PayrollPage } from '~/modules/people/payroll/PayrollPage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { RegisterSuper } from './RegisterSuper'
import { SuperBatches } from './SuperBatches'
import { SuperFunds } from './SuperFunds'
import { pendingAccrualsQuery, superRegistrationQuery, type PendingAccrual } from './superData'
import { SuperPaymentsDisclosure } from './SuperPaymentsDisclosure'
import { saveFundList } from './saveFundList'
import { useSuperPayments } from './useSuperPayments'

const currencyOf = ({ run }: PendingAccrual) => run.currency ?? 'AUD'

/** What is owed to the funds of Australian employees, and its payment. */
export function SuperScreen() {
  const { t } = useTranslation('payroll')
  const workspaceId = useWorkspaceId()
  const [isRegistering, setRegistering] = useState(false)
  const registration = useQuery(superRegistrationQuery(workspaceId))
  const [found] = registration.data ?? []
  const isActive = found?.status === 'active'
  return (
    <PayrollPage>
      <div className="grid max-w-page gap-6 px-4 py-5 md:px-6">
        <SuperPaymentsDisclosure variant={isActive ? 'short' : 'full'} />
        {registration.data && (
          <section className="flex flex-wrap items-center gap-3 text-sm">
            <span className="font-semibold">{found?.legal_name ?? t('register.none', 'Nobody is registered yet')}</span>
            {found && (
              <StatusBadge
                status={found.status}
                variant={isActive ? 'green' : 'amber'}
                label={isActive ? t('register.active', 'Registered') : t('register.open', 'To be declared')}
              />
            )}
            <Button size="sm" onClick={() => setRegistering(true)}>
              {isActive ? t('register.edit', 'Edit registration') : t('register.begin', 'Register')}
            </Button>
          </section>
        )}
        <QueryView
          query={useQuery(pendingAccrualsQuery(workspaceId))}
          errorTitle={t('super.failed', 'The contributions could not be loaded')}
          size="panel"
          empty={
            <EmptyState
              icon={PiggyBank}
              title={t('super.empty', 'No contributions wait for payment')}
              text={t('super.use', 'They appear here once an Australian pay run is approved')}
            />
          }
        >
          {(accruals) =>
            // Each currency is paid on its own.
            [...new Set(accruals.map(currencyOf))].map((currency) => (
              <Accruals
                key={currency}
                currency={currency}
                accruals={accruals.filter((accrual) => currencyOf(accrual) === currency)}
                isActive={isActive}
              />
            ))
          }
        </QueryView>
        <SuperBatches />
        <SuperFunds />
      </div>
      {isRegistering && <RegisterSuper registration={found} onClose={() => setRegistering(false)} />}
    </PayrollPage>
  )
}

type AccrualsProps = { currency: string; accruals: PendingAccrual[]; isActive: boolean }

function Accruals({ currency, accruals, isActive }: AccrualsProps) {
  const { t, i18n } = useTranslation('payroll')
  const { create } = useSuperPayments()
  const [without, setWithout] = useState<ReadonlySet<string>>(new Set())
  const title = [t('super.pending', 'Waiting for payment'), currency !== 'AUD' && currency]
    .filter(Boolean)
    .join(comma())
  const chosen = accruals.filter(({ id }) => !without.has(id))
  const total = chosen.reduce((sum, { super_amount }) => sum + super_amount, 0)
  const toggle = (id: string, isOn: boolean) => {
    const next = new Set(without)
    if (isOn) next.delete(id)
    else next.add(id)
    setWithout(next)
  }
  return (
    <section aria-label={title}>
      <div className="mb-2 flex items-center gap-3">
        <h2 className="flex-1 text-sm font-semibold">{title}</h2>
        <Button icon={Download} loading={false} disabled={chosen.length === 0} onClick={() => saveFundList(chosen)}>
          {t('super.list', 'Download list')}
        </Button>
        <Button
          variant="primary"
          disabled={!isActive || chosen.length === 0}
          loading={create.isPending}
          onClick={() => create.mutate(chosen.map(({ id }) => id))}
        >
          {t('super.create', 'Create payment of {{amount}}', { amount: writeExactly(total, currency, i18n.language) })}
        </Button>
      </div>
      {!isActive && (
        <p className="mb-2 text-sm text-muted-foreground">
          {t('super.registerFirst', 'Register first, then you can put payments together')}
        </p>
      )}
      <ul className="divide-y border-y text-sm">
        {accruals.map(({ id, employee, fund, run, super_amount, super_rate }) => (
          <li key={id} className="flex min-h-12 items-center gap-3 py-2">
            <span className="min-w-0 flex-1">
              <Checkbox
                label={employee?.legal_name ?? '—'}
                help={[
                  fund?.fund_name ?? t('super.noFund', 'No fund chosen'),
                  run.pay_period_end && writeDay(run.pay_period_end, i18n.language),
                  writePercent(super_rate, i18n.language),
                ]
                  .filter(Boolean)
                  .join(' · ')}
                value={!without.has(id)}
                onChange={(isOn) => toggle(id, isOn)}
              />
            </span>
            <bdi className="tnum font-medium">{writeExactly(super_amount, currency, i18n.language)}</bdi>
          </li>
        ))}
      </ul>
    </section>
  )
}
