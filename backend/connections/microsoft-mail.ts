import { outsideService } from '~/backend/server/connections/outsideService'
import microsoft from './microsoft'

export default outsideService({
  ...microsoft,
  title: 'Microsoft Mail',
  category: 'Team Communication',
  connectedBy: ['person'],
  closedBy: 'mail_accounts_closed',
  consent: {
    ...microsoft.consent!,
    scopes: ['openid', 'email', 'profile', 'offline_access', 'User.Read', 'Mail.Read', 'Mail.Send'],
  },
})
