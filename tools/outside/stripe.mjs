import { createHmac, randomUUID } from 'node:crypto'

/** Keys that an administrator may have copied. */
const keys = ['rk_test_kilnkilnkiln4f2a', 'rk_test_platformplatform77']
const things = new Map()
/** What was made for an idempotency key. */
const done = new Map()
/** Those for which somebody was told to wait for the first answer. */
const awaited = new Set()
const endpoints = []

const refuse = (message, status = 400) => ({ status, body: { error: { message } } })
const make = (kind, fields) => {
  const thing = { id: `${kind}_${randomUUID().replaceAll('-', '').slice(0, 16)}`, ...fields }
  things.set(thing.id, thing)
  return { body: thing }
}

async function tell(object, type = 'invoice.paid') {
  const event = JSON.stringify({ id: `evt_${randomUUID()}`, type, data: { object } })
  const time = Math.floor(Date.now() / 1000)
  for (const { url, secret } of endpoints.filter(({ disabled }) => !disabled)) {
    const sign = createHmac('sha256', secret).update(`${time}.${event}`).digest('hex')
    const headers = { 'stripe-signature': `t=${time},v1=${sign}` }
    // Told twice, as happens there.
    for (const _ of [1, 2]) await fetch(url, { method: 'POST', headers, body: event }).catch(() => undefined)
  }
}

const page = (title, amount, currency, name) =>
  `<!doctype html><title>${title}</title><h1>${name}</h1><p>${amount} ${currency}</p><form method="post"><button>Pay</button></form>`

/** What a bank does days later with a transfer. The call that tells of it gets lost. */
const transfers = {
  transfer: ['unpaid', 'processing'],
  arrives: ['paid', 'succeeded'],
  bounces: ['unpaid', 'requires_payment_method'],
}

/** Somebody pays what stands in a cart, and is sent back. */
function checkOut(method, thing, step) {
  const lines = Object.values(thing.line_items)
  const total = lines.reduce((sum, { quantity, price_data }) => sum + quantity * price_data.unit_amount, 0)
  if (thing.status === 'expired') return { page: '<!doctype html><h1>This page has expired</h1>' }
  if (method !== 'POST') {
    const { currency } = lines[0].price_data
    return { page: page('Pay', total, currency, lines.map(({ price_data }) => price_data.product_data.name).join()) }
  }
  const payment_intent = thing.id.replace('cs_', 'pi_')
  const [payment_status, status] = transfers[step] ?? transfers.arrives
  Object.assign(thing, { status: 'complete', payment_status, payment_intent })
  things.set(payment_intent, { id: payment_intent, status })
  if (!(step in transfers)) void tell(thing, 'checkout.session.completed')
  return { page: `<!doctype html><h1>Payment received</h1><a href="${thing.success_url}">Back to the shop</a>` }
}

/** What people see who pay. */
function visit(method, id, step) {
  const thing = things.get(id)
  if (thing?.success_url) return checkOut(method, thing, step)
  if (thing?.active === false) return { page: '<!doctype html><h1>This link is no longer active</h1>' }
  const price = thing?.line_items ? things.get(thing.line_items[0].price) : undefined
  if (method === 'POST' && thing?.status === 'open') {
    Object.assign(thing, { status: 'paid', amount_paid: thing.total })
    void tell(thing)
  }
  if (method === 'POST') return { page: '<!doctype html><h1>Payment received</h1>' }
  if (price) return { page: page('Pay', price.unit_amount, price.currency, price.name) }
  return thing?.status === 'open'
    ? { page: page('Invoice', thing.total, thing.currency, thing.id) }
    : refuse('Gone', 404)
}

function post(path, fields, host) {
  const [kind, id, act] = path.split('/')
  const thing = things.get(id)
  const pages = `http://${host}/api.stripe.com/pages/`
  if (kind === 'products') {
    const { currency, unit_amount } = fields.default_price_data
    if (unit_amount < 50) return refuse('Amount must be at least 50 cents.')
    const price = make('price', { currency, unit_amount: Number(unit_amount), name: fields.name }).body
    return make('prod', { ...fields, default_price: price.id })
  }
  if (kind === 'payment_links') {
    if (thing) return { body: Object.assign(thing, { active: fields.active === 'true' }) }
    const link = make('plink', { ...fields, line_items: Object.values(fields.line_items), active: true })
    link.body.url = pages + link.body.id
    return link
  }
  if (kind === 'checkout') {
    // The id of a session is the third part.
    const session = things.get(path.split('/')[2])
    if (session) return { body: Object.assign(session, { status: 'expired', url: null }) }
    const made = make('cs', { ...fields, status: 'open', payment_status: 'unpaid' })
    made.body.url = pages + made.body.id
    return made
  }
  if (kind === 'webhook_endpoints') {
    if (thing) return { body: Object.assign(thing, { disabled: true }) }
    const endpoint = make('we', { url: fields.url, secret: `whsec_${randomUUID()}` })
    endpoints.push(endpoint.body)
    return endpoint
  }
  if (kind === 'refunds') {
    if (fields.payment_intent.includes('declined')) return refuse('This charge cannot be refunded.')
    return make('re', { ...fields, status: 'succeeded' })
  }
  if (kind === 'invoiceitems') {
    things.get(fields.invoice).total += Number(fields.amount)
    return make('ii', fields)
  }
  if (kind === 'invoices' && !id) return make('in', { ...fields, status: 'draft', total: 0, amount_paid: 0 })
  if (act === 'finalize') return { body: Object.assign(thing, { status: 'open', hosted_invoice_url: pages + id }) }
  if (act === 'void') return { body: Object.assign(thing, { status: 'void' }) }
  return make(kind, fields)
}

/** "a[b][0]=c" as { a: { b: { 0: 'c' } } } */
function readFields(text) {
  const fields = {}
  for (const [name, value] of new URLSearchParams(text)) {
    const steps = name.replaceAll(']', '').split('[')
    const last = steps.pop()
    steps.reduce((inner, key) => (inner[key] ??= {}), fields)[last] = value
  }
  return fields
}

/** Takes payments as Stripe does: the pages below `/pages/` are those on which customers pay. */
export default {
  answers: { 'api.stripe.com': undefined },
  receive({ method, headers, url }, path, bytes) {
    const [, first, ...rest] = path.split('/')
    if (first === 'pages') return visit(method, ...rest)
    if (!keys.includes(headers.authorization?.replace('Bearer ', ''))) return refuse('Invalid API Key', 401)
    const [kind, id] = rest
    if (method === 'GET' && kind === 'refunds') {
      const intent = new URL(url, 'http://outside').searchParams.get('payment_intent')
      return {
        body: { data: [...things.values()].filter((one) => one.id.startsWith('re_') && one.payment_intent === intent) },
      }
    }
    if (method === 'GET' && kind === 'checkout') {
      return things.has(rest[2]) ? { body: things.get(rest[2]) } : refuse('No such thing', 404)
    }
    if (method === 'GET' && id) return things.has(id) ? { body: things.get(id) } : refuse('No such thing', 404)
    if (method === 'GET') return { body: { object: 'list', url: `/v1/${kind}`, data: endpoints } }
    const mark = headers['idempotency-key'] ?? randomUUID()
    if (done.has(mark) && !awaited.has(mark)) {
      awaited.add(mark)
      return refuse('There is currently another in-progress request using this key', 409)
    }
    if (!done.has(mark)) done.set(mark, post(rest.join('/'), readFields(bytes.toString()), headers.host))
    return done.get(mark)
  },
}
