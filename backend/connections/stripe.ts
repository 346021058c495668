import { createHmac, timingSafeEqual } from 'node:crypto'
import { outsideService } from '~/backend/server/connections/outsideService'

/** "t=1766543210,v1=…", with another `v1` while a secret is being replaced. */
const readSignature = (header: string | null) => {
  const parts = (header ?? '').split(',').map((part) => part.split('='))
  const valuesOf = (name: string) => parts.flatMap(([key, value = '']) => (key === name ? [value] : []))
  return { time: valuesOf('t')[0] ?? '', signs: valuesOf('v1') }
}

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
  calls: {
    isGenuine({ headers, body }, secret, now) {
      const { time, signs } = readSignature(headers.get('stripe-signature'))
      const expected = Buffer.from(createHmac('sha256', secret).update(`${time}.${body}`).digest('hex'))
      const isRecent = Math.abs(now.getTime() / 1000 - Number(time)) < 300
      const isOurs = (sign: string) => sign.length === expected.length && timingSafeEqual(Buffer.from(sign), expected)
      return isRecent && signs.some(isOurs)
    },
    idOf({ body }) {
      const { id }: { id?: unknown } = JSON.parse(body)
      return typeof id === 'string' ? id : undefined
    },
  },
})
