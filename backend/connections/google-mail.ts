import { outsideService } from '~/backend/server/connections/outsideService'
import google from './google'

export default outsideService({
  ...google,
  title: 'Gmail',
  category: 'Team Communication',
  closedBy: 'mail_accounts_closed',
  hosts: ['gmail.googleapis.com', 'openidconnect.googleapis.com'],
  consent: {
    ...google.consent!,
    // It only sends: there is no access that reads mail without reading all of it.
    scopes: ['openid', 'email', 'profile', 'https://www.googleapis.com/auth/gmail.send'],
  },
})
