import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'LinkedIn',
  category: 'Social Channels',
  connectedBy: ['workspace'],
  // Pictures are sent to the second.
  hosts: ['api.linkedin.com', 'www.linkedin.com'],
  consent: {
    settings: 'LINKEDIN',
    authorizeUrl: 'https://www.linkedin.com/oauth/v2/authorization',
    tokenUrl: 'https://www.linkedin.com/oauth/v2/accessToken',
    scopes: ['openid', 'profile', 'email', 'w_member_social'],
    account: (token) => ({
      url: 'https://api.linkedin.com/v2/userinfo',
      headers: { authorization: `Bearer ${token}` },
    }),
    accountFields: { id: 'sub', name: 'name', email: ['email'] },
    withdrawPlace: 'https://www.linkedin.com/mypreferences/d/data-sharing-for-permitted-services',
    lapsesAfterDays: 60,
  },
})
