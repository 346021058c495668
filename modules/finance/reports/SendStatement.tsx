import { SendPaper } from '~/modules/finance/services/papers/SendPaper'
import { paperFile } from '~/modules/finance/services/papers/paperFile'
import { chosenCompany, useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { writeRange, type Sheet } from './sheet'
import type { Statement } from './useStatement'
import { useReportPaper } from './usePrintReport'

export type StatementCustomer = { id: string; name: string; email: string | null }

type Props = {
  customer: StatementCustomer
  type: string
  title: string
  statement: Statement
  sheets: Sheet[]
  onClose: () => void
}

/** What is open at the end, by the last row of each currency. */
function openSums(sheets: Sheet[]): string {
  const sums = sheets.flatMap(({ currency, rows }) => {
    const open = rows.at(-1)?.cells.at(-1)
    return typeof open === 'number' && open > 0 ? writeExactly(open, currency, 'en') : []
  })
  return sums.length > 0 ? `${sums.join(' and ')} ${sums.length > 1 ? 'are' : 'is'} open.` : 'Nothing is open.'
}

/** The mail with which a statement goes to its customer. */
export function SendStatement({ customer, type, title, statement, sheets, onClose }: Props) {
  const { t, i18n } = useTranslation('reports')
  const draw = useReportPaper()
  const refresh = useTableRefresh()
  const { entities } = useSelectedEntity()
  const { range, entityId } = statement
  const seller = chosenCompany(entities, entityId)
  const sellerName = seller?.legal_name || seller?.entity_name
  const name = `Statement ${range.startDate} to ${range.endDate}`
  // Mail to customers is English.
  const text = [
    'Hi there,',
    `Please find your statement of account for ${writeRange(range, 'en-GB')} attached. ${openSums(sheets)}`,
    'If you have any questions, please let us know.',
    ['Thanks,', sellerName].filter(Boolean).join('\n'),
  ]
  return (
    <SendPaper
      name={name}
      to={customer.email}
      subject={['Statement of account', sellerName].filter(Boolean).join(' from ')}
      text={text.join('\n\n')}
      departments={['finance', 'sales']}
      onSend={async (mail) => {
        const head = { title, period: writeRange(range, i18n.language), subtitle: customer.name }
        const paper = await paperFile(await draw({ type, sheets, head, entityId }), name)
        const wish = { ...mail, kind: 'customer_statement' as const, id: customer.id, name, paper }
        const { email } = await callFunction('send-paper', wish)
        void refresh('hub_crm_activities')
        showToast({ title: t('statementSent', 'Statement sent to {{email}}', { email }) })
      }}
      onClose={onClose}
    />
  )
}
