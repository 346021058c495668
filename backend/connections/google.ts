import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Google',
  category: 'Calendar',
  connectedBy: ['person'],
  hosts: ['www.googleapis.com', 'openidconnect.googleapis.com'],
  consent: {
    settings: 'GOOGLE',
    authorizeUrl: 'https://accounts.google.com/o/oauth2/v2/auth',
    tokenUrl: 'https://oauth2.googleapis.com/token',
    scopes: ['openid', 'email', 'profile'],
    // Without these a token could not be renewed after the first time that a person agrees.
    parameters: { access_type: 'offline', prompt: 'consent' },
    account: (token) => ({
      url: 'https://openidconnect.googleapis.com/v1/userinfo',
      headers: { authorization: `Bearer ${token}` },
    }),
    accountFields: { id: 'sub', name: 'name', email: ['email'] },
    withdraw: ({ access, refresh }) => ({
      url: 'https://oauth2.googleapis.com/revoke',
      method: 'POST',
      headers: { 'content-type': 'application/x-www-form-urlencoded' },
      body: new URLSearchParams({ token: refresh ?? access }).toString(),
    }),
    withdrawPlace: 'https://myaccount.google.com/connections',
    lapsesAfterDays: 180,
  },
})
