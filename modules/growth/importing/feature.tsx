import { Upload } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const seller = { appId: 'crm', permission: 'crm', permissionLevel: 'contribute' } as const

export default feature({
  actions: [
    {
      label: text('nav:importContacts', 'Import contacts'),
      icon: Upload,
      href: '/customers/contacts?import',
      ...seller,
    },
    {
      label: text('nav:importCompanies', 'Import companies'),
      icon: Upload,
      href: '/customers/companies?import',
      ...seller,
    },
  ],
  parts: [
    {
      place: 'listener',
      order: 65,
      ...seller,
      part: () => import('./ImportHost').then((file) => file.ImportHost),
    },
  ],
  connections: [
    { service: 'hubspot', serves: text('nav:hubspotServes', 'Contacts, companies and deal stages from HubSpot') },
    { service: 'apollo', serves: text('nav:apolloServes', 'People from your saved lists in Apollo') },
    { service: 'stripe', serves: text('nav:stripeServes', 'Card payments') },
  ],
  log: {
    hubspot_import_started: text('crm:team.importStarted', 'HubSpot import started'),
    hubspot_import_completed: text('crm:team.importCompleted', 'HubSpot import completed'),
    hubspot_import_failed: text('crm:team.importFailed', 'HubSpot import failed'),
    hubspot_import_deleted: text('crm:team.importDeleted', 'Import record deleted'),
    csv_import_completed: text('crm:team.fileImported', 'Import completed'),
    csv_import_failed: text('crm:team.fileNotImported', 'Import failed'),
  },
  live: [{ table: 'import_runs', lists: ['import-run'] }],
})
