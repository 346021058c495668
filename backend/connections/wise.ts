import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Wise',
  category: 'Payments & Accounting',
  connectedBy: ['workspace'],
  hosts: ['api.wise.com'],
  key: {
    fields: [
      { name: 'api_key', label: 'API key' },
      { name: 'profile_id', label: 'Number of the profile', isPlain: true },
    ],
    headers: ({ api_key }) => ({ authorization: `Bearer ${api_key}` }),
    trialUrl: 'https://api.wise.com/v1/me',
    accountFields: { id: 'id', name: 'name', email: ['email'] },
  },
})
