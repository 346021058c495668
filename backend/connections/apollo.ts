import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Apollo',
  category: 'CRM & Sales',
  connectedBy: ['workspace'],
  hosts: ['api.apollo.io'],
  key: {
    fields: [{ name: 'key', label: 'API key' }],
    headers: ({ key = '' }) => ({ 'x-api-key': key }),
    trialUrl: 'https://api.apollo.io/v1/auth/health',
    // It names no account, only whether there is one.
    accountFields: { id: 'is_logged_in' },
  },
})
