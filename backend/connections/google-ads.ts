import { outsideService } from '~/backend/server/connections/outsideService'
import google from './google'

/** Google wants to know each copy of the product by a token of its own, beside that of the person. */
export default outsideService({
  ...google,
  title: 'Google Ads',
  category: 'Advertising',
  takesSeveral: true,
  connectedBy: ['workspace'],
  hosts: ['googleads.googleapis.com'],
  consent: {
    ...google.consent!,
    needs: ['GOOGLE_ADS_DEVELOPER_TOKEN'],
    scopes: ['openid', 'email', 'https://www.googleapis.com/auth/adwords'],
  },
  headers: (token) => ({
    authorization: `Bearer ${token}`,
    'developer-token': process.env.GOOGLE_ADS_DEVELOPER_TOKEN ?? '',
  }),
})
