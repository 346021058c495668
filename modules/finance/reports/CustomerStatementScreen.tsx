import { useQuery } from '@tanstack/react-query'
import { UserRound } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { groupRows } from '~/modules/finance/services/groupRows'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { findCompanies } from '~/shared/customers/findCompanies'
import { findContacts } from '~/shared/customers/findContacts'
import { useCompany } from '~/shared/customers/useCompany'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { buildCustomerStatement } from './customerStatement'
import type { Sheet } from './sheet'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { customerInvoicesQuery, personQuery } from './statementsData'
import { useStatement } from './useStatement'

/** Companies first, then people, who can be billed for themselves. */
async function findCustomers(workspaceId: string, words: string, signal: AbortSignal): Promise<Option[]> {
  const [companies, people] = await Promise.all([
    findCompanies(workspaceId, words, signal),
    findContacts(workspaceId, words, signal),
  ])
  return [
    ...companies.map((one) => ({ ...one, value: `company ${one.value}` })),
    ...people.map((one) => ({ ...one, value: `person ${one.value}` })),
  ]
}

/** What a customer was billed and has paid, to send to them. */
export function CustomerStatementScreen() {
  const { t, i18n } = useTranslation('reports')
  const statement = useStatement('this-year')
  const { workspaceId, range, entityId, params, change } = statement
  const [companyId, personId] = [params.get('customer') ?? '', params.get('person') ?? '']
  const customerId = personId || companyId
  const { company } = useCompany(companyId)
  const person = useQuery(personQuery(workspaceId, personId)).data
  const customer = personId ? person : company
  const name = personId ? person?.full_name : company?.name
  const invoices = useQuery(customerInvoicesQuery(workspaceId, { companyId, personId }, entityId))
  const sheets = groupRows(invoices.data ?? [], ({ currency }) => currency ?? 'USD').map(([currency, own]): Sheet => {
    const found = buildCustomerStatement(range.startDate, range.endDate, own)
    return {
      currency,
      columns: [
        { label: t('invoice', 'Invoice') },
        { label: t('finance:date', 'Date'), isText: true },
        { label: t('charged', 'Charged') },
        { label: t('paid', 'Paid') },
        { label: t('balanceIn', 'Balance, {{currency}}', { currency }) },
      ],
      rows: [
        {
          id: 'opening',
          name: t('openBefore', 'Open before'),
          cells: [writeDay(range.startDate, i18n.language), null, null, found.openingBalance],
        },
        ...found.lines.map(({ id, invoiceId, kind, date, invoiceNumber, charge, payment, balance }) => ({
          id,
          name: {
            charge: invoiceNumber,
            credit: t('creditOn', 'Credit on {{number}}', { number: invoiceNumber }),
            payment: t('paymentOf', 'Payment of {{number}}', { number: invoiceNumber }),
          }[kind],
          cells: [writeDay(date, i18n.language), charge || null, payment || null, balance],
          href: `/ops/finance/invoices/${invoiceId}`,
        })),
        {
          id: 'closing',
          kind: 'sum' as const,
          name: t('finance:total', 'Total'),
          cells: [null, found.totalCharged, found.totalPaid, found.closingBalance],
        },
      ],
    }
  })
  const title = t('customerStatement', 'Customer Statement')
  return (
    <StatementPage
      type="customer_statement"
      title={title}
      statement={statement}
      span="range"
      subject={name ?? undefined}
      customer={customer && name ? { id: customer.id, name, email: customer.email } : undefined}
      sheets={name ? sheets : undefined}
      choices={
        <div className="w-64 max-sm:w-full">
          <RecordPicker
            label={t('customer', 'Customer')}
            hideLabel
            size="sm"
            find={(words, signal) => findCustomers(workspaceId, words, signal)}
            value={customerId ? { value: customerId, label: name ?? '' } : null}
            onChange={(next) => {
              const [kind, id] = next?.value.split(' ') ?? []
              change({
                customer: kind === 'company' ? (id ?? null) : null,
                person: kind === 'person' ? (id ?? null) : null,
              })
            }}
          />
        </div>
      }
    >
      {(scroller) =>
        customerId ? (
          <LedgerView query={invoices} errorTitle={t('statementFailed', 'The statement could not be written')}>
            {() =>
              sheets.length === 0 ? (
                <EmptyState icon={UserRound} title={t('neverBilled', 'This customer was never billed')} />
              ) : (
                sheets.map((sheet) => (
                  <section key={sheet.currency} aria-label={sheet.currency} className="pb-8">
                    <SheetTable label={`${title}, ${sheet.currency}`} sheet={sheet} scroller={scroller} />
                  </section>
                ))
              )
            }
          </LedgerView>
        ) : (
          <EmptyState
            icon={UserRound}
            title={t('chooseCustomer', 'Choose a customer')}
            text={t('chooseCustomerText', 'The statement lists their invoices and payments, with what is open')}
          />
        )
      }
    </StatementPage>
  )
}
