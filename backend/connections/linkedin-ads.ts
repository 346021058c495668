import { outsideService } from '~/backend/server/connections/outsideService'
import linkedin from './linkedin'

export default outsideService({
  ...linkedin,
  title: 'LinkedIn Ads',
  category: 'Advertising',
  takesSeveral: true,
  consent: {
    ...linkedin.consent!,
    scopes: ['openid', 'profile', 'email', 'rw_ads', 'r_ads_reporting', 'w_organization_social'],
  },
})
