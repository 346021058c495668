import { outsideService } from '~/backend/server/connections/outsideService'

export default outsideService({
  title: 'Stripe',
  category: 'Payments & Accounting',
  connectedBy: ['workspace'],
  hosts: ['api.stripe.com'],
  key: {
    fields: [{ name: 'restricted_api_key', label: 'Restricted key' }],
    // Any other key could also pay money out.
    begins: ['rk_live_', 'rk_test_'],
    headers: ({ restricted_api_key }) => ({ authorization: `Bearer ${restricted_api_key}` }),
    trialUrl: 'https://api.stripe.com/v1/payment_links?limit=1',
    accountFields: { id: 'url' },
  },
})
