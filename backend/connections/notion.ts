import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Notion',
  category: 'Documentation',
  connectedBy: ['person'],
  hosts: ['api.notion.com'],
  consent: {
    settings: 'NOTION',
    authorizeUrl: 'https://api.notion.com/v1/oauth/authorize',
    tokenUrl: 'https://api.notion.com/v1/oauth/token',
    takesJson: true,
    // People choose there which pages they let us read.
    scopes: [],
    parameters: { owner: 'user' },
    account: (token) => ({
      url: 'https://api.notion.com/v1/users/me',
      headers: { authorization: `Bearer ${token}`, 'notion-version': '2022-06-28' },
    }),
    accountFields: { id: 'id', name: 'name' },
    withdrawPlace: 'https://www.notion.so/profile/connections',
  },
})
