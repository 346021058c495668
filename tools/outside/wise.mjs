const host = 'api.wise.com'
const profiles = [
  { id: 71, type: 'business', details: { name: 'Halden Ceramics AS' } },
  { id: 72, type: 'personal', details: { firstName: 'Elin', lastName: 'Berg' } },
]
const balances = [
  { id: 711, currency: 'EUR', amount: { value: 4310.5, currency: 'EUR' } },
  { id: 712, currency: 'GBP', amount: { value: 90, currency: 'GBP' } },
]
const line = (day, value, referenceNumber, description) => ({
  date: `${day}T09:30:00.000Z`,
  amount: { value, currency: 'EUR' },
  referenceNumber,
  details: { description },
})
const transactions = [
  line('2026-05-12', -120, 'TRANSFER-1', 'Sent to Leirverket'),
  line('2026-05-12', -0.5, 'TRANSFER-1', 'Fee'),
  line('2026-05-13', 800, 'TRANSFER-2', 'Received from Kaffehuset Ro'),
]

/** What a company holds at Wise. Statements in pounds want a further approval. */
export default {
  answers: { [host]: undefined },
  receive({ headers }, path) {
    if (headers.authorization !== 'Bearer wise-good-kiln') return { status: 401, body: { error: 'invalid_token' } }
    if (path === `${host}/v1/me`) return { body: { id: 7, name: 'Elin Berg', email: 'elin@halden.example' } }
    if (path === `${host}/v1/profiles`) return { body: profiles }
    if (path.endsWith('/balances')) return { body: path.includes('/71/') ? balances : [] }
    if (path.includes('/712/')) return { status: 403, approval: 'one-time-token', body: {} }
    return { body: { transactions } }
  },
}
