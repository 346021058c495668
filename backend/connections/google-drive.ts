import { outsideService } from '~/backend/server/connections/outsideService'
import google from './google'

export default outsideService({
  ...google,
  title: 'Google Drive',
  category: 'Cloud Storage',
  // Only the files that somebody chooses there.
  consent: {
    ...google.consent!,
    scopes: ['openid', 'email', 'https://www.googleapis.com/auth/drive.file'],
    forged: 'Invalid OAuth state. Please try again.',
  },
})
