import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWriteSums } from '~/shared/records/MoneySums'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { Card } from '~/shared/ui/Card'
import { CardFigure } from '~/shared/ui/CardFigure'
import { QueryView } from '~/shared/ui/QueryView'
import { useToday } from '~/shared/ui/useToday'
import { invoiceSumsQuery } from './invoicesData'
import { sumInvoices } from './sumInvoices'

const href = '/customers/invoices'

/** What customers still have to pay, and how much of it is late, of the company that the list behind it shows. */
export function InvoicesWidget() {
  const { t } = useTranslation('sales')
  const today = useToday()
  const writeSums = useWriteSums()
  const { entities, selectedEntity, selectedEntityId } = useSelectedEntity()
  const query = useQuery(invoiceSumsQuery(useWorkspaceId(), today, selectedEntityId))
  const written = (sums: ReturnType<typeof sumInvoices>['outstanding']) => {
    const { amount, others } = writeSums(sums)
    return [amount, ...others].join(' + ')
  }
  const label = [t('invoices.outstanding', 'Outstanding'), entities.length > 1 && selectedEntity?.entity_name]
    .filter(Boolean)
    .join(' · ')
  return (
    <Card
      title={t('invoices.owed', 'Owed by customers')}
      open={{ href, label: t('invoices.openAll', 'Open all invoices') }}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('invoices.sumsFailed', 'The sums could not be loaded')}
        skeleton={<CardFigure href={href} value={undefined} label={label} />}
      >
        {(rows) => {
          const { outstanding, pastDue, counts } = sumInvoices(rows, today)
          const late = t('invoices.amountLate', '{{amount}} past due', { amount: written(pastDue) })
          return (
            <CardFigure
              href={href}
              value={written(outstanding)}
              label={label}
              note={counts.overdue > 0 ? late : undefined}
            />
          )
        }}
      </QueryView>
    </Card>
  )
}
