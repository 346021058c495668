import { Truck } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/finance/suppliers', screen: () => import('./SuppliersScreen').then((file) => file.SuppliersScreen) },
    { path: '/finance/suppliers/:id', screen: () => import('./SupplierScreen').then((file) => file.SupplierScreen) },
  ],
  live: [{ table: 'suppliers', lists: ['suppliers'] }],
  records: [
    {
      kind: 'supplier',
      label: text('nav:supplier', 'Supplier'),
      icon: Truck,
      href: (id) => `/finance/suppliers/${id}`,
    },
  ],
  fields: {
    contract_end_date: text('bills:field.contractEnd', 'end of the contract'),
    risk_level: text('bills:field.risk', 'risk'),
    rating: text('bills:field.rating', 'rating'),
  },
})
