import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Instagram',
  category: 'Social Channels',
  connectedBy: ['workspace'],
  hosts: ['graph.instagram.com'],
  key: {
    fields: [{ name: 'token', label: 'Access token' }],
    headers: ({ token }) => ({ authorization: `Bearer ${token}` }),
    trialUrl: 'https://graph.instagram.com/me?fields=user_id,username',
    accountFields: { id: 'user_id', name: 'username' },
  },
})
