import { Building2 } from 'lucide-react'
import { offlineSource } from '~/packages/core/offline/offlineSource'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/ops/entity'

export default feature({
  routes: [
    { path: href, screen: () => import('./EntitySettingsPage').then((file) => file.EntitySettingsPage) },
    { path: `${href}/:id`, screen: () => import('./EntitySettingsPage').then((file) => file.EntitySettingsPage) },
  ],
  navigation: [
    {
      section: 'operations',
      order: 10,
      href,
      isBasic: true,
      icon: Building2,
      label: text('nav:ownCompany', 'Company'),
      keywords: text(
        'places:ownCompany',
        'legal name registration number vat number address business details entity subsidiaries',
      ),
      description: text('nav:ownCompanyHint', 'Details, branding and shares of your companies'),
      permission: 'finance',
    },
  ],
  setup: [
    {
      id: 'company',
      order: 25,
      title: text('common:home.checklist.steps.company.title', 'Complete your company details'),
      description: text(
        'common:home.checklist.steps.company.description',
        'Invoices need your address and numbers, and contracts name them',
      ),
      href,
      permission: 'finance',
      permissionLevel: 'contribute',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [{ table: 'equity_entities', lists: ['equity-entities'] }],
  offline: [
    offlineSource('own-companies', async (id) =>
      (await import('~/shared/companies/companiesQuery')).companiesQuery(id),
    ),
  ],
})
