import { createHmac, timingSafeEqual } from 'node:crypto'
import { instructProvider } from '~/backend/functions/phones/provider/provider'
import { outsideService } from '~/backend/server/connections/outsideService'

/** Carries calls into the telephone network, for all workspaces of this copy. */
export default outsideService({
  title: 'Twilio',
  category: 'Other Integrations',
  connectedBy: ['workspace'],
  hosts: [],
  calls: {
    isGenuine({ headers, body, url }, secret) {
      const fields = [...new URLSearchParams(body)].toSorted(([a], [b]) => (a < b ? -1 : 1))
      const signed = url + fields.map(([name, value]) => name + value).join('')
      const expected = Buffer.from(createHmac('sha1', secret).update(signed).digest('base64'))
      const given = Buffer.from(headers.get('x-twilio-signature') ?? '')
      return given.length === expected.length && timingSafeEqual(given, expected)
    },
    // It waits for instructions, and each answer looks how the call stands.
    idOf: () => undefined,
    answer: instructProvider,
  },
})
