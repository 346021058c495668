const ends = new Map()
const done = new Map()

/** A registrar of domains, which renews once for each request. */
export default {
  answers: { 'registrar.example': undefined },
  receive({ headers }, _path, bytes) {
    if (headers.authorization !== 'Bearer secret') return { status: 401 }
    const { domain, action, years, request_id, tlds } = JSON.parse(bytes)
    if (action === 'search') {
      const one = (tld) => ({
        domain: `${domain}.${tld}`,
        available: !ends.has(`${domain}.${tld}`),
        price: 14,
        currency: 'EUR',
      })
      return { body: { results: tlds.map(one) } }
    }
    if (domain.startsWith('unknown')) return { body: { error: 'This domain is not ours' } }
    const end = ends.get(domain) ?? 2027
    if (action === 'info') return { body: { status: 'active', sslStatus: 'active', expirationDate: `${end}-03-01` } }
    if (!done.has(request_id)) {
      ends.set(domain, end + years)
      done.set(request_id, `${end + years}-03-01`)
    }
    return { body: { newExpirationDate: done.get(request_id) } }
  },
}
