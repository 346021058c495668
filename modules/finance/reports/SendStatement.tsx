import { SendPaper } from '~/modules/finance/services/papers/SendPaper'
import { paperFile } from '~/modules/finance/services/papers/paperFile'
import { chosenCompany, useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { askUs, fromSeller, greeting, thanks } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'
import { writeRange, type Sheet } from '~/packages/core/reports/sheet'
import type { Statement } from './useStatement'
import { useReportPaper } from './usePrintReport'

export type StatementCustomer = {
  id: string
  name: string
  email: string | null
  language: string | null | undefined
  /** The statement in the language of its reader. */
  sheetsIn: (letter: Letter) => Sheet[]
}

type Props = { customer: StatementCustomer; type: string; statement: Statement; onClose: () => void }

/** What is open at the end, by the last row of each currency. */
function openSums(sheets: Sheet[], { t, tag, money }: Letter): string {
  const sums = sheets.flatMap(({ currency, rows }) => {
    const open = rows.at(-1)?.cells.at(-1)
    return typeof open === 'number' && open > 0 ? money(open, currency) : []
  })
  return sums.length > 0
    ? t('letters:statement.open', 'Still to pay: {{sums}}.', { sums: new Intl.ListFormat(tag).format(sums) })
    : t('letters:statement.nothingOpen', 'Nothing left to pay.')
}

/** The mail with which a statement goes to its customer. */
export function SendStatement({ customer, type, statement, onClose }: Props) {
  const { t } = useTranslation('reports')
  const draw = useReportPaper()
  const refresh = useTableRefresh()
  const { entities } = useSelectedEntity()
  const { range, entityId } = statement
  const seller = chosenCompany(entities, entityId)
  const sellerName = seller?.legal_name || seller?.entity_name
  const titleIn = (letter: Pick<Letter, 't'>) => letter.t('letters:statement.title', 'Statement of account')
  return (
    <SendPaper
      to={customer.email}
      language={customer.language}
      write={(letter) => {
        const { t: say, tag } = letter
        const period = writeRange(range, tag)
        const here = say('letters:statement.here', 'Please find your statement of account for {{period}} attached.', {
          period,
        })
        return {
          name: `${titleIn(letter)} ${range.startDate} – ${range.endDate}`,
          subject: fromSeller(say, titleIn(letter), sellerName),
          text: [
            greeting(say),
            `${here} ${openSums(customer.sheetsIn(letter), letter)}`,
            askUs(say),
            thanks(say, sellerName),
          ].join('\n\n'),
        }
      }}
      departments={['finance', 'sales']}
      onSend={async (mail, { name }) => {
        const letter = letterIn(mail.language)
        const head = { title: titleIn(letter), period: writeRange(range, letter.tag), subtitle: customer.name }
        const page = await draw({ type, sheets: customer.sheetsIn(letter), head, entityId, letter })
        const paper = await paperFile(page, name)
        const wish = {
          ...mail,
          kind: 'customer_statement' as const,
          id: customer.id,
          entityId: entityId || null,
          name,
          paper,
        }
        const { email } = await callFunction('send-paper', wish)
        void refresh('hub_crm_activities')
        showToast({ title: t('statementSent', 'Statement sent to {{email}}', { email }) })
      }}
      onClose={onClose}
    />
  )
}
