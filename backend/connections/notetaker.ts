import { createHmac, timingSafeEqual } from 'node:crypto'
import { outsideService } from '~/backend/server/connections/outsideService'

/** Joins meetings elsewhere and tells how far it is. Its address and key are settings of this copy. */
export default outsideService({
  title: 'Note-taker',
  category: 'Other Integrations',
  connectedBy: ['workspace'],
  hosts: [],
  calls: {
    isGenuine({ headers, body }, secret) {
      const expected = Buffer.from(`sha256=${createHmac('sha256', secret).update(body).digest('hex')}`)
      const given = Buffer.from(headers.get('x-notetaker-signature') ?? '')
      return given.length === expected.length && timingSafeEqual(given, expected)
    },
    idOf({ body }) {
      const { id }: { id?: unknown } = JSON.parse(body)
      return typeof id === 'string' ? id : undefined
    },
  },
})
