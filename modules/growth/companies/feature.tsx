import { Building2 } from 'lucide-react'
import { companyAddress } from '~/shared/customers/company'
import { companyQueries } from '~/shared/customers/invalidateCompanyQueries'
import { offlineSource } from '~/packages/core/offline/offlineSource'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/companies', screen: () => import('./CompaniesScreen').then((file) => file.CompaniesScreen) },
    { path: '/customers/companies/:id', screen: () => import('./CompanyScreen').then((file) => file.CompanyScreen) },
  ],
  navigation: [
    {
      section: 'customers',
      order: 30,
      href: '/customers/companies',
      activePrefixes: ['/customers/quality'],
      icon: Building2,
      label: text('nav:companies', 'Companies'),
      keywords: text('places:companies', 'accounts organisations clients customers firms'),
      appId: 'crm',
      permission: 'crm',
      count: () => import('~/modules/growth/services/CrmCount').then((file) => file.CompanyCount),
    },
  ],
  create: [
    {
      order: 31,
      label: text('nav:company', 'Company'),
      action: text('nav:newCompany', 'New Company'),
      icon: Building2,
      href: '/customers/companies?new',
      dialog: () => import('./NewCompanyDialog').then((file) => file.NewCompanyDialog),
      appId: 'crm',
      permission: 'crm',
      permissionLevel: 'contribute',
    },
  ],
  live: [{ table: 'hub_companies', lists: [...companyQueries, 'crm-activities'] }],
  offline: [
    offlineSource('customers', async (id) => (await import('~/shared/customers/keptCustomers')).keptCustomersQuery(id)),
  ],
  records: [{ kind: 'company', label: text('nav:company', 'Company'), icon: Building2, href: companyAddress }],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  fields: {
    domain: text('crm:field.domain', 'domain'),
    website: text('crm:field.website', 'website'),
    industry: text('crm:field.industry', 'industry'),
    size: text('crm:field.size', 'size'),
    headquarters: text('crm:field.headquarters', 'headquarters'),
    social_linkedin: text('crm:field.linkedin', 'LinkedIn'),
    social_twitter: text('crm:field.twitter', 'X'),
    is_vip: text('crm:field.vip', 'VIP'),
  },
})
