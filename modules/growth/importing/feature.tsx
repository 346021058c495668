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
  setup: [
    {
      id: 'import-file',
      order: 41,
      title: text('common:home.checklist.steps.importFile.title', 'Bring in your list of customers'),
      description: text(
        'common:home.checklist.steps.importFile.description',
        'A file with the names of its columns in the first line',
      ),
      href: '/customers/contacts?import=file',
      chosenIn: { section: 'customers_onboarding', list: 'importSources', value: 'file' },
      ...seller,
    },
    {
      id: 'import-hubspot',
      order: 42,
      title: text('common:home.checklist.steps.importHubspot.title', 'Bring in customers from HubSpot'),
      description: text(
        'common:home.checklist.steps.importHubspot.description',
        'Contacts and companies from the lists you choose',
      ),
      href: '/customers/contacts?import=hubspot',
      chosenIn: { section: 'customers_onboarding', list: 'importSources', value: 'hubspot' },
      ...seller,
    },
    {
      id: 'import-apollo',
      order: 43,
      title: text('common:home.checklist.steps.importApollo.title', 'Bring in people from Apollo'),
      description: text('common:home.checklist.steps.importApollo.description', 'From your saved lists'),
      href: '/customers/contacts?import=apollo',
      chosenIn: { section: 'customers_onboarding', list: 'importSources', value: 'apollo' },
      ...seller,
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
