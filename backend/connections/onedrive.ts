import { outsideService } from '~/backend/server/connections/outsideService'
import microsoft from './microsoft'

export default outsideService({
  ...microsoft,
  title: 'OneDrive',
  category: 'Cloud Storage',
  connectedBy: ['person'],
  consent: {
    ...microsoft.consent!,
    scopes: ['openid', 'email', 'profile', 'offline_access', 'User.Read', 'Files.Read'],
  },
})
