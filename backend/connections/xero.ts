import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Xero',
  category: 'Payments & Accounting',
  connectedBy: ['workspace'],
  hosts: ['api.xero.com'],
  consent: {
    settings: 'XERO',
    authorizeUrl: 'https://login.xero.com/identity/connect/authorize',
    tokenUrl: 'https://identity.xero.com/connect/token',
    scopes: [
      'openid',
      'profile',
      'email',
      'offline_access',
      'accounting.settings.read',
      'accounting.banktransactions.read',
    ],
    account: (token) => ({
      url: 'https://identity.xero.com/connect/userinfo',
      headers: { authorization: `Bearer ${token}` },
    }),
    accountFields: { id: 'sub', name: 'name', email: ['email'] },
    withdrawPlace: 'https://go.xero.com',
    lapsesAfterDays: 60,
  },
})
