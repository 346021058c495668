import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Package } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { ledgerQueries } from '~/modules/finance/services/postings'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { Button } from '~/shared/ui/Button'
import { writeExactly } from '~/shared/ui/money'
import { postStockValue, stockInBooksQuery, type StockInBooks as Found } from './statementsData'

type Props = { workspaceId: string; day: string; entityId: string | null }

/** Says by how much the books differ from what lay in stock that day, and posts it. */
export function StockInBooks(props: Props) {
  const { data } = useQuery(stockInBooksQuery(props.workspaceId, props.day))
  return data?.difference ? <Difference key={`${props.day} ${data.difference}`} {...props} found={data} /> : null
}

function Difference({ workspaceId, day, entityId, found }: Props & { found: Found }) {
  const { t, i18n } = useTranslation('reports')
  const currency = useBaseCurrency()
  const queryClient = useQueryClient()
  const canPost = useModuleAccess().canAccess('finance', 'contribute')
  const { entities } = useSelectedEntity()
  const company = entities.length > 1 && entities.find(({ id }) => id === entityId)?.entity_name
  const [id] = useState(() => crypto.randomUUID())
  const post = useMutation({
    mutationFn: () => postStockValue({ id, workspaceId, entityId, day, difference: found.difference }),
    onSettled: () => Promise.all(ledgerQueries.map((name) => queryClient.invalidateQueries({ queryKey: [name] }))),
    meta: { failureTitle: t('stock.notPosted', 'The stock could not be brought into the books') },
  })
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  const words = [
    t('stock.differs', 'Goods for {{worth}} were in stock on this day. Your books show {{inBooks}}.', {
      worth: write(found.worth),
      inBooks: write(found.in_books),
    }),
    found.unpaid > 0 &&
      t('stock.unpaid', 'Orders for {{amount}} are not paid or closed yet. Their goods count once they are.', {
        amount: write(found.unpaid),
      }),
    canPost && t('stock.against', 'The difference changes the cost of goods.'),
    canPost && company && t('stock.company', 'It is posted for {{company}}.', { company }),
  ]
  return (
    <div className="mx-4 mb-4 flex flex-wrap items-center gap-x-3 gap-y-2 rounded-md bg-muted px-3 py-2 text-sm md:mx-6">
      <Package size={16} className="shrink-0 text-muted-foreground" aria-hidden />
      <p className="min-w-0 flex-1 basis-60">{words.filter(Boolean).join(' ')}</p>
      {canPost && (
        <Button size="sm" loading={post.isPending} onClick={() => post.mutate()}>
          {t('stock.post', 'Update books')}
        </Button>
      )}
    </div>
  )
}
