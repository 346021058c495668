import { outsideService } from '~/backend/server/connections/outsideService'
import google from './google'

export default outsideService({
  ...google,
  title: 'Google Calendar',
  consent: {
    ...google.consent!,
    scopes: ['openid', 'email', 'https://www.googleapis.com/auth/calendar.events.readonly'],
  },
})
