import { outsideService } from '~/backend/server/connections/outsideService'
import facebook from './facebook'

export default outsideService({
  ...facebook,
  title: 'Meta Ads',
  category: 'Advertising',
  takesSeveral: true,
  consent: { ...facebook.consent!, scopes: ['ads_management', 'ads_read', 'pages_show_list', 'pages_read_engagement'] },
  // Its refusals come with the status of a wrong request.
  isRefusal: ({ error }) => error !== null && typeof error === 'object' && 'code' in error && error.code === 190,
})
