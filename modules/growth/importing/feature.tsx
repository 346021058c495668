import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'listener',
      order: 65,
      appId: 'crm',
      permission: 'crm',
      permissionLevel: 'contribute',
      part: () => import('./ImportHost').then((file) => file.ImportHost),
    },
  ],
  connections: [
    { service: 'hubspot', serves: text('nav:hubspotServes', 'Contacts, companies and deal stages from HubSpot') },
    { service: 'apollo', serves: text('nav:apolloServes', 'People from your saved lists in Apollo') },
    { service: 'stripe', serves: text('nav:stripeServes', 'Card payments') },
  ],
  live: [{ table: 'import_runs', lists: ['import-run'] }],
})
