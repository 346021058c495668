import { Ban, CircleCheck, CircleSlash, HandCoins, Package, TriangleAlert, Wrench } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type AssetState = 'active' | 'under_maintenance' | 'broken' | 'fully_depreciated' | 'sold' | 'disposed'

export const assetStates: States<AssetState> = {
  active: { label: text('equipment:state.active', 'Active'), icon: CircleCheck, tone: 'green' },
  under_maintenance: {
    label: text('equipment:state.underMaintenance', 'Under Maintenance'),
    icon: Wrench,
    tone: 'amber',
  },
  broken: { label: text('equipment:state.broken', 'Broken'), icon: TriangleAlert, tone: 'red' },
  fully_depreciated: {
    label: text('equipment:state.fullyDepreciated', 'Fully Depreciated'),
    icon: CircleSlash,
    tone: 'blue',
  },
  sold: { label: text('equipment:state.sold', 'Sold'), icon: HandCoins, tone: 'amber' },
  disposed: { label: text('equipment:state.disposed', 'Disposed'), icon: Ban, tone: 'neutral' },
}
export const allAssets = { label: text('equipment:state.all', 'All'), icon: Package }

/** As the record holds it, or undefined for a state that this version does not know. */
export const assetState = (status: string): AssetState | undefined =>
  Object.hasOwn(assetStates, status) ? (status as AssetState) : undefined

export const isInUse = (status: string): boolean => status !== 'sold' && status !== 'disposed'

export const assetList: RecordList = {
  id: 'fixed-assets',
  name: text('nav:fixedAssets', 'Fixed Assets'),
  href: '/ops/assets',
  sort: 'asset_name',
  filters: [
    { id: 'status', kind: 'choice', label: text('equipment:status', 'Status') },
    { id: 'category', kind: 'text', label: text('equipment:category', 'Category') },
    { id: 'bought', kind: 'days', column: 'purchase_date', label: text('equipment:bought', 'Bought') },
    {
      id: 'insured',
      kind: 'days',
      column: 'insurance_expiry_date',
      label: text('equipment:insuranceEnds', 'Insurance ends'),
    },
  ],
}

export const categories: Record<string, Text> = {
  equipment: text('equipment:kind.equipment', 'Equipment'),
  machinery: text('equipment:kind.machinery', 'Machinery'),
  vehicle: text('equipment:kind.vehicle', 'Vehicle'),
  furniture: text('equipment:kind.furniture', 'Furniture'),
  computer: text('equipment:kind.computer', 'Computers'),
  building: text('equipment:kind.building', 'Building'),
  other: text('equipment:kind.other', 'Other'),
}
export const methods: Record<string, Text> = {
  straight_line: text('equipment:method.straight', 'Straight line'),
  declining_balance: text('equipment:method.declining', 'Declining balance'),
}
export const cycles: Record<string, Text> = {
  none: text('equipment:cycle.none', 'None'),
  monthly: text('equipment:cycle.monthly', 'Every month'),
  quarterly: text('equipment:cycle.quarterly', 'Every quarter'),
  yearly: text('equipment:cycle.yearly', 'Every year'),
}
