import { useTranslation } from '~/packages/core/languages/useTranslation'
import { productAddress } from '~/shared/products/product'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Latin } from '~/shared/ui/Latin'
import { RecordLink } from '~/shared/ui/RecordLink'
import { ProductBadge } from './ProductBadge'
import { ProductPrice } from './ProductPrice'
import { freePieces } from './products'
import type { ListedProduct } from './productsData'

function Count({ value }: { value: number }) {
  const { i18n } = useTranslation()
  return value.toLocaleString(i18n.language)
}

export const productColumns: RecordColumn<ListedProduct>[] = [
  {
    id: 'name',
    label: text('products:name', 'Name'),
    sort: 'name',
    width: 240,
    grow: 2,
    cell: ({ id, name, image_url }) => (
      <span className="font-medium">
        <RecordLink name={name} href={productAddress(id)} url={image_url} shape="square" isPhoto />
      </span>
    ),
  },
  {
    id: 'sku',
    label: text('products:sku', 'Number'),
    sort: 'sku',
    width: 112,
    cell: ({ sku }) => sku && <Latin>{sku}</Latin>,
  },
  {
    id: 'category',
    label: text('products:category', 'Category'),
    sort: 'category',
    width: 128,
    cell: ({ category }) => category,
  },
  {
    id: 'state',
    label: text('products:status', 'Status'),
    width: 120,
    stays: true,
    cell: (product) => <ProductBadge product={product} />,
  },
  {
    id: 'stock',
    label: text('products:available', 'Available'),
    sort: 'stock_quantity',
    width: 88,
    isEnd: true,
    cell: (product) => product.track_stock && <Count value={freePieces(product)} />,
  },
  {
    id: 'price',
    label: text('products:price', 'Price'),
    sort: 'price',
    width: 112,
    isEnd: true,
    stays: true,
    cell: (product) => <ProductPrice product={product} />,
  },
]
