/** It has one number, in London. */
const forSale = [{ phone_number: '+442079460150', locality: 'London', region: null }]
const prices = { price_unit: 'usd', phone_number_prices: [{ number_type: 'local', current_price: '1.15' }] }

/** Carries telephone calls, and has numbers for sale. It keeps what was said in calls, and knows which have ended. */
export default {
  answers: { 'api.twilio.com': undefined, 'pricing.twilio.com': undefined },
  receive({ headers }, path) {
    if (!headers.authorization?.startsWith('Basic ')) return { status: 401 }
    if (path.includes('/PhoneNumbers/Countries/')) return { body: prices }
    const [, country, kind] = /AvailablePhoneNumbers\/(\w+)\/(\w+)\.json/.exec(path) ?? []
    if (kind === 'TollFree') return { status: 404, body: { code: 20404 } }
    if (kind) return { body: { available_phone_numbers: country === 'GB' && kind === 'Local' ? forSale : [] } }
    // Calls whose name says so have ended.
    if (/Calls\/.*ended.*\.json$/.test(path))
      return { body: { status: 'completed', end_time: 'Mon, 05 Jan 2026 09:01:30 +0000' } }
    return { body: path.includes('/Calls/') ? { status: 'in-progress', end_time: null } : 'hello' }
  },
}
