import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { PackageOpen } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { unitName } from '~/shared/products/unitName'
import { SideCard } from '~/shared/records/SideCard'
import { useRefreshStock, useStockRights } from '~/shared/stock/useStockRights'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { goodsOfCreditQuery, takeGoodsBack } from './creditsData'

/** Beside a credit: the goods that its customer sends back, until they are in stock again. */
export function GoodsOfCredit({ recordId: creditId }: PartProps) {
  const { t, i18n } = useTranslation('finance')
  const queryClient = useQueryClient()
  const refreshStock = useRefreshStock()
  const { canEdit } = useStockRights()
  const { data: goods = [] } = useQuery({ ...goodsOfCreditQuery(creditId), enabled: canEdit })
  const take = useMutation({
    mutationFn: () => takeGoodsBack(creditId),
    onSuccess: () => {
      refreshStock()
      showToast({ title: t('creditNotes.goodsTaken', 'The goods are in stock again') })
      return queryClient.invalidateQueries({ queryKey: ['credit-notes'] })
    },
    meta: { failureTitle: t('creditNotes.goodsNotTaken', 'The goods could not be put back into stock') },
  })
  if (!canEdit || goods.length === 0) return null
  return (
    <SideCard title={t('creditNotes.goods', 'Goods from this order')}>
      <ul className="pb-2 text-sm">
        {goods.map(({ item_id, name, uom, quantity }) => (
          <li key={item_id} className="flex items-baseline gap-2 py-1">
            <span className="min-w-0 flex-1 truncate">{name}</span>
            <span className="tnum text-muted-foreground">
              {quantity.toLocaleString(i18n.language)} {unitName(uom)}
            </span>
          </li>
        ))}
      </ul>
      <Button size="sm" icon={PackageOpen} loading={take.isPending} onClick={() => take.mutate()}>
        {t('creditNotes.takeGoods', 'Put back into stock')}
      </Button>
    </SideCard>
  )
}
