import { outsideService } from '~/backend/server/connections/outsideService'

const signIn = 'https://login.microsoftonline.com/common/oauth2/v2.0'

export default outsideService({
  title: 'Microsoft',
  category: 'Calendar',
  connectedBy: ['person', 'workspace'],
  hosts: ['graph.microsoft.com'],
  consent: {
    settings: 'MICROSOFT',
    authorizeUrl: `${signIn}/authorize`,
    tokenUrl: `${signIn}/token`,
    scopes: ['openid', 'email', 'profile', 'offline_access', 'User.Read'],
    parameters: { prompt: 'select_account' },
    account: (token) => ({
      url: 'https://graph.microsoft.com/v1.0/me',
      headers: { authorization: `Bearer ${token}` },
    }),
    accountFields: { id: 'id', name: 'displayName', email: ['mail', 'userPrincipalName'] },
    // Microsoft offers no way to take back a single application's access.
    withdrawPlace: 'https://myapps.microsoft.com',
    lapsesAfterDays: 90,
  },
})
