import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Confluence',
  category: 'Documentation',
  connectedBy: ['person'],
  hosts: ['api.atlassian.com'],
  consent: {
    settings: 'CONFLUENCE',
    authorizeUrl: 'https://auth.atlassian.com/authorize',
    tokenUrl: 'https://auth.atlassian.com/oauth/token',
    scopes: ['read:space:confluence', 'read:page:confluence', 'read:me', 'offline_access'],
    parameters: { audience: 'api.atlassian.com', prompt: 'consent' },
    account: (token) => ({ url: 'https://api.atlassian.com/me', headers: { authorization: `Bearer ${token}` } }),
    accountFields: { id: 'account_id', name: 'name', email: ['email'] },
    withdrawPlace: 'https://id.atlassian.com/manage-profile/apps',
    lapsesAfterDays: 90,
  },
})
