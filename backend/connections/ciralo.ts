import { createHmac, timingSafeEqual } from 'node:crypto'
import { outsideService, type ServiceCall } from '~/backend/server/connections/outsideService'

/** Fixes errors that tickets report. Its address, project and key stand in the ticket settings. */
export default outsideService({
  title: 'Ciralo',
  category: 'Other Integrations',
  connectedBy: ['workspace'],
  hosts: [],
  calls: {
    isGenuine({ headers, body }, secret) {
      const expected = Buffer.from(`sha256=${createHmac('sha256', secret).update(body).digest('hex')}`)
      const given = Buffer.from(headers.get('x-ciralo-signature') ?? '')
      return given.length === expected.length && timingSafeEqual(given, expected)
    },
    idOf({ body }: ServiceCall) {
      const { id }: { id?: unknown } = JSON.parse(body)
      return typeof id === 'string' ? id : undefined
    },
  },
})
