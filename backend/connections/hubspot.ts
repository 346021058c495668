import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'HubSpot',
  category: 'CRM & Sales',
  connectedBy: ['workspace'],
  hosts: ['api.hubapi.com'],
  key: {
    fields: [{ name: 'token', label: 'Access token' }],
    headers: ({ token }) => ({ authorization: `Bearer ${token}` }),
    trialUrl: 'https://api.hubapi.com/account-info/v3/details',
    accountFields: { id: 'portalId', name: 'uiDomain' },
  },
})
