import { useInfiniteQuery, useMutation, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Amount } from '~/modules/finance/services/cells'
import { EmptyLine } from '~/modules/finance/services/PageSection'
import { ItemPicker } from '~/modules/stock/services/erp/ItemPicker'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Sheet } from '~/shared/ui/Sheet'
import { useSettled } from '~/shared/ui/useSettled'
import { deleteSetting, pricesQuery, savePrice, type PriceList } from './settingsData'

type Props = {
  list: PriceList
  canEdit: boolean
  /** Makes it the list of customers without their own, or takes that back. */
  onUsual: (isUsual: boolean) => void
  onClose: () => void
}

/** What items cost by a list, from which quantity on. */
export function PriceListSheet({ list, canEdit, onUsual, onClose }: Props) {
  const { t, i18n } = useTranslation('erp')
  const queryClient = useQueryClient()
  const [typed, setTyped] = useState('')
  const search = useSettled(typed.trim(), 200)
  const prices = useInfiniteQuery(pricesQuery(list.id, search))
  const [item, setItem] = useState<Option | null>(null)
  const [from, setFrom] = useState<number | null>(1)
  const [price, setPrice] = useState<number | null>(null)
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['erp-price-lists', 'prices', list.id] })
  const failureTitle = t('settings.notSaved', 'The setting could not be saved')
  const save = useMutation({
    mutationFn: savePrice,
    onSuccess: () => {
      setItem(null)
      setPrice(null)
      return refresh()
    },
    meta: { failureTitle },
  })
  const remove = useMutation({ mutationFn: deleteSetting, onSuccess: refresh, meta: { failureTitle } })
  const add = () => {
    if (!item || price === null) return
    const { id: price_list_id, workspace_id } = list
    save.mutate({
      id: crypto.randomUUID(),
      workspace_id,
      price_list_id,
      item_id: item.value,
      min_quantity: from ?? 1,
      unit_price: price,
    })
  }
  return (
    <Sheet title={list.name} onClose={onClose} isFilled={item !== null || price !== null}>
      {canEdit && (
        <div className="grid grid-cols-2 gap-3 border-b p-5">
          <div className="col-span-2 pb-1">
            <Checkbox
              label={t('settings.forAll', 'For customers without a list of their own')}
              value={list.is_default}
              onChange={onUsual}
            />
          </div>
          <div className="col-span-2">
            <ItemPicker newType="finished" label={t('item', 'Item')} value={item} onChange={setItem} />
          </div>
          <NumberField
            label={t('settings.from', 'From a quantity of')}
            min={0}
            decimals={4}
            value={from}
            onChange={setFrom}
          />
          <MoneyField
            label={t('bills:lines.unitPrice', 'Unit price')}
            currency={list.currency}
            min={0}
            value={price}
            onChange={setPrice}
          />
          <Button variant="primary" loading={save.isPending} disabled={!item || price === null} onClick={add}>
            {t('settings.addPrice', 'Add price')}
          </Button>
        </div>
      )}
      {(typed !== '' || Boolean(prices.data?.length)) && (
        <div className="px-5 pt-4 pb-2">
          <SearchField label={t('searchItems', 'Search items')} value={typed} onChange={setTyped} />
        </div>
      )}
      <QueryView
        query={prices}
        size="panel"
        empty={
          search && (
            <div className="px-5 py-3">
              <EmptyLine>{t('settings.noMatch', 'Nothing matches')}</EmptyLine>
            </div>
          )
        }
      >
        {(rows) => (
          <ul className="divide-y text-sm">
            {rows.map(({ id, item: priced, min_quantity, unit_price }) => (
              <li key={id} className="flex min-h-11 items-center gap-3 px-5">
                <span className="min-w-0 flex-1 truncate">{priced?.name}</span>
                <span className="text-muted-foreground">
                  {t('settings.fromOn', 'from {{quantity}}', { quantity: min_quantity.toLocaleString(i18n.language) })}
                </span>
                <Amount value={unit_price} currency={list.currency} />
                {canEdit && (
                  <IconButton
                    size="sm"
                    icon={Trash2}
                    label={t('common:delete', 'Delete')}
                    onClick={() => remove.mutate({ table: 'erp_price_list_items', id })}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {prices.hasNextPage && (
        <div className="px-5 py-3">
          <Button
            size="sm"
            variant="ghost"
            loading={prices.isFetchingNextPage}
            onClick={() => void prices.fetchNextPage()}
          >
            {t('settings.more', 'Show more')}
          </Button>
        </div>
      )}
    </Sheet>
  )
}
