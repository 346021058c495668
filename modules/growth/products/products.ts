import { Box, CircleOff, Package, TriangleAlert } from 'lucide-react'
import { pictureColumns, type Product } from '~/shared/products/product'
import { text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'
import { ownFieldsOf, type OwnField } from '~/shared/products/ownFields'

export type ProductState = 'active' | 'low' | 'inactive'

export const productStates: States<ProductState> = {
  active: { label: text('products:state.active', 'For sale'), icon: Package, tone: 'green' },
  low: { label: text('products:state.low', 'Low stock'), icon: TriangleAlert, tone: 'amber' },
  inactive: { label: text('products:state.inactive', 'Not for sale'), icon: CircleOff, tone: 'neutral' },
}
export const allProducts = { label: text('products:state.all', 'All'), icon: Box }

export const productState = ({ is_active, is_low }: Pick<Product, 'is_active' | 'is_low'>): ProductState =>
  is_active === false ? 'inactive' : is_low ? 'low' : 'active'

export type Counted = Pick<Product, 'track_stock' | 'stock_quantity'> & { items: { qty_committed: number }[] }

/** What can still be sold: pieces that are ordered lie in stock until they are sent. */
export const freePieces = ({ stock_quantity, items }: Counted): number =>
  Math.max(Math.floor((stock_quantity ?? 0) - items.reduce((sum, { qty_committed }) => sum + qty_committed, 0)), 0)

export const productList: RecordList = {
  id: 'products',
  name: text('products:title', 'Products'),
  href: '/customers/products',
  sort: 'name',
  filters: [
    { id: 'state', kind: 'choice', label: text('products:status', 'Status') },
    { id: 'category', kind: 'text', label: text('products:category', 'Category') },
    { id: 'brand', kind: 'text', label: text('products:brand', 'Brand') },
    {
      id: 'type',
      kind: 'choice',
      label: text('products:type', 'Type'),
      choices: [
        { value: 'product', label: text('products:types.product', 'Product') },
        { value: 'service', label: text('products:types.service', 'Service') },
      ],
    },
  ],
}

export const weightUnits = ['kg', 'g', 'lb', 'oz'] as const

/** Fields that a workspace may call by a name of its own, with the product. */
export const namedFields = ['category', 'brand', 'sku', 'barcode'] as const
export type FieldLabels = Partial<Record<string, string>>

export const linkedTypes = [
  { value: 'company', label: text('nav:company', 'Company') },
  { value: 'contact', label: text('nav:contact', 'Contact') },
  { value: 'deal', label: text('nav:deal', 'Deal') },
] as const
/** A customer or a deal that a product belongs to. The id follows once it is picked. */
export type LinkedRecord = { type: (typeof linkedTypes)[number]['value']; id: string | null }

export const linkedColumns = (linked: LinkedRecord | null) => ({
  linked_entity_type: linked?.id ? linked.type : null,
  linked_entity_id: linked?.id ?? null,
})

export function linkedOf(product: Pick<Product, 'linked_entity_type' | 'linked_entity_id'>): LinkedRecord | null {
  const type = linkedTypes.find(({ value }) => value === product.linked_entity_type)?.value
  return type && product.linked_entity_id ? { type, id: product.linked_entity_id } : null
}

/** A product while somebody writes it. */
export type ProductForm = {
  name: string
  description: string
  type: string
  price: number | null
  currency: string
  sku: string
  cost: number | null
  compare_at_price: number | null
  /** Nothing as long as nobody has typed one: then it is the usual one. */
  tax_rate: number | null | undefined
  tax_inclusive: boolean
  unit: string
  stock_quantity: number | null
  track_stock: boolean
  low_stock_threshold: number | null
  barcode: string
  category: string
  brand: string
  weight: number | null
  weight_unit: string
  /** Addresses of its pictures; the first one stands for it. */
  imageUrls: string[]
  customFields: OwnField[]
  fieldLabels: FieldLabels
  linked: LinkedRecord | null
}

export const newProduct = (currency: string): ProductForm => ({
  name: '',
  description: '',
  type: 'product',
  price: null,
  currency,
  sku: '',
  cost: null,
  compare_at_price: null,
  tax_rate: undefined,
  tax_inclusive: false,
  unit: 'each',
  stock_quantity: null,
  track_stock: false,
  low_stock_threshold: 10,
  barcode: '',
  category: '',
  brand: '',
  weight: null,
  weight_unit: 'kg',
  imageUrls: [],
  customFields: [],
  fieldLabels: {},
  linked: null,
})

const orNull = (typed: string) => typed.trim() || null

/** Own fields without a name are left out; null takes a key away. */
export const ownFieldsKey = (fields: OwnField[]) => ({
  customFields: fields.filter(({ label }) => label.trim() !== ''),
})

export function labelKeys(labels: FieldLabels) {
  const given = Object.entries(labels).flatMap(([field, label]) => (label?.trim() ? [[field, label.trim()]] : []))
  const hasOthers = given.some(([field]) => field !== 'category')
  return { categoryLabel: labels.category?.trim() || null, fieldLabels: hasOthers ? Object.fromEntries(given) : null }
}

/** The columns of a product that somebody has written. */
export function productColumns(form: ProductForm) {
  const { imageUrls, customFields, fieldLabels, linked, ...fields } = form
  return {
    ...fields,
    name: fields.name.trim(),
    price: fields.price ?? 0,
    description: orNull(fields.description),
    sku: orNull(fields.sku),
    barcode: orNull(fields.barcode),
    category: orNull(fields.category),
    brand: orNull(fields.brand),
    ...linkedColumns(linked),
    ...pictureColumns(imageUrls),
    metadata: { ...ownFieldsKey(customFields), ...labelKeys(fieldLabels) } as Json,
  }
}

/** What the workspace has added to a product, and how it calls the fields that all have. */
export function additionsOf({ metadata }: Pick<Product, 'metadata'>): { fields: OwnField[]; labels: FieldLabels } {
  const { customFields, categoryLabel, fieldLabels } = jsonObject(metadata)
  const labels = Object.entries({ category: categoryLabel, ...jsonObject(fieldLabels ?? null) })
  return {
    fields: ownFieldsOf(customFields ?? null),
    labels: Object.fromEntries(labels.flatMap(([field, label]) => (typeof label === 'string' ? [[field, label]] : []))),
  }
}
