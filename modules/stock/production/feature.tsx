import { Hammer } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/erp/production', screen: () => import('./ProductionScreen').then((file) => file.ProductionScreen) },
    { path: '/erp/production/recipes', screen: () => import('./RecipesScreen').then((file) => file.RecipesScreen) },
    { path: '/erp/production/recipes/:id', screen: () => import('./RecipeScreen').then((file) => file.RecipeScreen) },
    { path: '/erp/production/:id', screen: () => import('./WorkOrderScreen').then((file) => file.WorkOrderScreen) },
  ],
  live: [{ table: 'erp_work_orders', lists: ['work-orders', 'erp-overview', 'crm-activities'] }],
  records: [
    {
      kind: 'work_order',
      label: text('nav:workOrder', 'Work order'),
      icon: Hammer,
      href: (id) => `/erp/production/${id}`,
    },
  ],
})
