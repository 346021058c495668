import { useQuery } from '@tanstack/react-query'
import { Package, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { productAddress } from '~/shared/products/product'
import { SellHubCreateAction } from '~/shared/customers/SellHubCreateAction'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { ExportProducts } from './ExportProducts'
import { NewProductDialog } from './NewProductDialog'
import { ProductBadge } from './ProductBadge'
import { productColumns } from './productColumns'
import { ProductPrice } from './ProductPrice'
import { allProducts, productList, productStates, type ProductState } from './products'
import { productsPageQuery } from './productsData'
import { useDeleteProducts } from './useDeleteProducts'
import { useProductChanges } from './useProductChanges'

export function ProductsScreen() {
  const { t } = useTranslation('products')
  const control = useRecordList(productList)
  const { state, setFilter, openNew, closeNew, showNewest, newWith } = control
  const page = useQuery(productsPageQuery(useWorkspaceId(), state))
  const { canEdit } = useProductChanges()
  const remove = useDeleteProducts()
  const chosen = (state.filters.state?.[0] ?? 'all') as 'all' | ProductState
  const add = <SellHubCreateAction tab="products" onCreate={openNew} />
  return (
    <Page
      title={t('title', 'Products')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {page.data?.totalCount ? <ExportProducts /> : null}
          {add}
        </>
      }
    >
      <StatePills
        counts={{}}
        states={productStates}
        all={allProducts}
        value={chosen}
        onChange={(next) => setFilter('state', next === 'all' ? [] : [next])}
      />
      <ListBar
        control={control}
        searchLabel={t('search', 'Search products')}
        columns={productColumns}
        without={['state']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={productColumns}
        label={t('title', 'Products')}
        nameOf={({ name }) => name}
        listRow={(product) => ({
          href: productAddress(product.id),
          mark: <Avatar name={product.name} url={product.image_url} size={36} shape="square" isWhole={false} />,
          title: product.name,
          end: <ProductPrice product={product} />,
          detail: [product.sku, product.category].filter(Boolean).join(' · '),
          badge: <ProductBadge product={product} />,
        })}
        actionsFor={
          canEdit
            ? (rows, clear) => [
                {
                  label: t('common:delete', 'Delete'),
                  icon: Trash2,
                  onSelect: () => void remove(rows).then((isGone) => isGone && clear()),
                },
              ]
            : undefined
        }
        empty={
          <EmptyState
            icon={Package}
            title={t('empty', 'No products yet')}
            text={t('use', 'Put them on invoices and proposals with one click')}
            actions={add}
          />
        }
        noMatch={t('noMatch', 'No products match')}
        failed={t('failed', 'Products could not be loaded')}
      />
      {newWith !== undefined && canEdit && <NewProductDialog onClose={closeNew} onCreated={showNewest} />}
    </Page>
  )
}
