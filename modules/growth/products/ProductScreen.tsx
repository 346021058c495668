import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleOff, Package, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { ProductPictures } from '~/shared/products/ProductPictures'
import { pictureColumns, picturesOf, type Product } from '~/shared/products/product'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Avatar } from '~/shared/ui/Avatar'
import { OwnProperties } from './OwnProperties'
import { ProductDetails } from './ProductDetails'
import { productList } from './products'
import { productQuery, productsPageQuery, type WholeProduct } from './productsData'
import { StockedItems } from './StockedItems'
import { useDeleteProducts } from './useDeleteProducts'
import { useProductChanges } from './useProductChanges'

export function ProductScreen() {
  const { t } = useTranslation('products')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(productQuery(useWorkspaceId(), id))}
      failed={t('oneFailed', 'This product could not be loaded')}
      missing={t('missing', 'This product no longer exists, or you do not have access')}
      list={productList}
    >
      {(product) => <ProductPage key={product.id} product={product} />}
    </RecordView>
  )
}

function ProductPage({ product }: { product: WholeProduct }) {
  const { t } = useTranslation('products')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { update, change, canEdit } = useProductChanges()
  const remove = useDeleteProducts()
  const { id, name, image_url, is_active } = product
  const pictures = picturesOf(product)
  const save = canEdit ? (columns: Partial<Product>) => update.mutateAsync({ ...columns, id }) : undefined
  const isSold = is_active !== false
  return (
    <RecordPage
      kind="product"
      id={id}
      title={name}
      mark={<Avatar name={name} url={image_url} size={36} shape="square" isWhole={false} />}
      list={productList}
      readPage={(state) => queryClient.fetchQuery(productsPageQuery(workspaceId, state))}
      menu={
        canEdit
          ? [
              {
                label: isSold ? t('takeOff', 'Take off sale') : t('putOn', 'Put on sale'),
                icon: isSold ? CircleOff : Package,
                onSelect: () =>
                  change.mutate({
                    changes: [{ id, is_active: !isSold }],
                    title: isSold ? t('takenOff', 'No longer for sale') : t('putOnSale', 'For sale again'),
                  }),
              },
              {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                danger: true,
                onSelect: () => void remove([product]).then((isGone) => isGone && navigate(productList.href)),
              },
            ]
          : undefined
      }
      details={
        <>
          <ProductDetails product={product} save={save} />
          <OwnProperties product={product} save={save} />
        </>
      }
    >
      {canEdit && <StockedItems product={product} />}
      {pictures[0] && (
        <img
          src={pictures[0]}
          alt={name}
          className="mb-4 aspect-4/3 max-h-96 w-full rounded-lg bg-muted object-contain"
        />
      )}
      {canEdit ? (
        <ProductPictures
          pictures={pictures}
          onChange={(next) => change.mutate({ changes: [{ id, ...pictureColumns(next(pictures)) }] })}
        />
      ) : (
        <ul className="flex flex-wrap gap-3">
          {pictures.slice(1).map((url) => (
            <li key={url}>
              <img src={url} alt="" className="size-20 rounded-md border object-cover" />
            </li>
          ))}
        </ul>
      )}
      {product.description && <p className="mt-5 text-lg whitespace-pre-line">{product.description}</p>}
      <section aria-labelledby="history" className="mt-6 border-t pt-5">
        <h2 id="history" className="mb-3 text-base font-semibold">
          {t('history', 'History')}
        </h2>
        <RecordTimeline kind="product" recordId={id} currency={product.currency} />
      </section>
    </RecordPage>
  )
}
