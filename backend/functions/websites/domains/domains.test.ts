/*
 * Plays domain purchases through against the test backend: search, checkout, payment, settling,
 * renewal, refund and reminder. The tests share one workspace, one website and one random name,
 * and the first test creates the website that the later ones buy for, so they have to run in
 * order. A POST to the address from the checkout stands for paying. Jobs are started by hand with
 * a time that lies ahead, because they are due only later.
 */
import { get } from 'node:http'
import { text } from 'node:stream/consumers'
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'viewer')
const { client } = people.owner
const websiteId = crypto.randomUUID()
/**
 * The random part keeps the names of separate runs apart, as a domain can have only one active
 * holder.
 */
const name = `kiln${websiteId.slice(0, 8)}`
const domain = `${name}.com`

const stateOf = async (id: string) => {
  const { data } = await client.from('domain_purchases').select('status, expires_at').eq('id', id).single()
  return data
}
/**
 * The same call that is made when somebody comes back from paying.
 */
const follow = (purchase_id: string) => callFunction(client, 'domain-registrar', { action: 'follow', purchase_id })

/** What a browser shows at another host of the same server. */
const shownAt = (host: string, path: string) =>
  new Promise<string>((resolve, reject) => {
    // The request goes to the test backend and only its host header names the other domain, so the
    // domain needs no DNS entry.
    get(process.env.TEST_BACKEND + path, { headers: { host } }, (answer) => resolve(text(answer))).on('error', reject)
  })

it('buys a domain once it is paid, renews it, and leads to its site', async () => {
  const site = { p_id: websiteId, p_workspace_id: workspaceId, p_name: 'Kiln', p_subdomain: name }
  await client.rpc('create_website', site).throwOnError()
  const { results } = await callFunction(client, 'domain-registrar', { action: 'search', query: name, tlds: ['com'] })
  expect(results).toEqual([{ domain, available: true, price: 14, currency: 'EUR' }])
  const purchase_id = crypto.randomUUID()
  const wish = { purchase_id, website_id: websiteId, domain, years: 2 }
  // The refusal comes before anything is stored, so the owner can use the same id right after.
  expect(await callFunction(people.viewer.client, 'domain-checkout', wish)).toEqual({ refused: 403 })
  const { url } = await callFunction(client, 'domain-checkout', wish)
  // The id is known by now, so the kept payment address comes back and no second payment is
  // opened.
  expect(await callFunction(client, 'domain-checkout', wish)).toEqual({ url })
  // 14 a year for 2 years is 28, or 2800 in cents.
  expect(await (await fetch(url)).text()).toContain('2800 eur')
  // Nothing is paid yet, so following must leave the purchase as it is.
  await follow(purchase_id)
  expect(await stateOf(purchase_id)).toEqual({ status: 'pending', expires_at: null })
  await fetch(url, { method: 'POST' })
  // Two calls at once must buy only once: one of them moves the purchase on from pending, the
  // other finds it taken. The job from the checkout then runs as well and has nothing left to do.
  await Promise.all([follow(purchase_id), follow(purchase_id)])
  await runJobs('settle-domain-purchase', new Date(Date.now() + 600_000))
  const bought = await stateOf(purchase_id)
  expect(bought).toEqual({ status: 'active', expires_at: expect.stringMatching(/^2029-03-01/) })

  await callFunction(client, 'publish-website', {
    website_id: websiteId,
    publication: crypto.randomUUID(),
    version: 1,
    language: 'en',
    pages: [{ slug: '', document: '<h1>Kiln</h1><a href="site:/shop">Shop</a>' }],
    frame: '',
  })
  // Buying alone has linked the domain to the site, here even with www in front. The link written
  // as site:/shop is served as /shop.
  expect(await shownAt(`www.${domain}`, '/')).toBe('<h1>Kiln</h1><a href="/shop">Shop</a>')

  const renewal = await callFunction(client, 'domain-renewal-checkout', { purchaseId: purchase_id, years: 1 })
  await fetch(renewal.url, { method: 'POST' })
  await runJobs('settle-domain-purchase', new Date(Date.now() + 600_000))
  // The renewal has its own id, yet the end date is read from the first purchase, which has to
  // move on by the one year that was paid.
  expect((await stateOf(purchase_id))?.expires_at).toMatch(/^2030-03-01/)
})

it('follows domains to their end, and renews them only for whoever has them', async () => {
  const purchase_id = crypto.randomUUID()
  const theirs = `lapsed-${name}.com`
  const { url } = await callFunction(client, 'domain-checkout', { purchase_id, website_id: websiteId, domain: theirs })
  await fetch(url, { method: 'POST' })
  await follow(purchase_id)
  const lapse = { expires_at: '2020-01-01T00:00:00Z' }
  const purchases = () => backendItself().from('domain_purchases')
  // Only the row is set back to 2020. The job has to fetch the real end from the registrar instead
  // of letting the domain expire.
  await purchases().update(lapse).eq('id', purchase_id).throwOnError()
  await runJobs('follow-domains', new Date(Date.now() + 86_400_000))
  // The registrar knows that it was renewed elsewhere.
  expect(await stateOf(purchase_id)).toEqual({ status: 'active', expires_at: expect.stringMatching(/^2028-03-01/) })

  const other = await newTeam('owner')
  // Another workspace that once had the same domain. Its row is expired while the first team's is
  // active, which is what refuses the renewal below.
  const former = { id: crypto.randomUUID(), workspace_id: other.workspaceId, domain: theirs, status: 'expired' }
  await purchases()
    .insert({ ...former, price_cents: 1400, currency: 'EUR' })
    .throwOnError()
  const renewal = { purchaseId: former.id }
  expect(await callFunction(other.people.owner.client, 'domain-renewal-checkout', renewal)).toEqual({ refused: 409 })
})

it('gives the money back for a domain that nobody gets, and says so', async () => {
  const purchase_id = crypto.randomUUID()
  const refused = `unknown-${name}.com`
  const { url } = await callFunction(client, 'domain-checkout', { purchase_id, website_id: websiteId, domain: refused })
  // The domain could be ordered, and the registrar turns it down only after the payment, so there
  // is money to give back.
  await fetch(url, { method: 'POST' })
  await follow(purchase_id)
  expect(await stateOf(purchase_id)).toMatchObject({ status: 'failed' })
  const news = client.from('notifications').select('title, message').eq('type', 'website_domain')
  const told = { title: `Payment refunded: ${refused}`, message: 'This domain is not ours' }
  // The list holds exactly one entry, so the successful purchases before have sent no notice of
  // this type to the owner.
  expect((await news.throwOnError()).data).toEqual([told])
})

it('asks once to renew a domain that ends soon', async () => {
  const ends = new Date(Date.now() + 20 * 86_400_000).toISOString()
  const soon = {
    workspace_id: workspaceId,
    website_id: websiteId,
    domain: `unknown-soon-${name}.com`,
    expires_at: ends,
  }
  await backendItself()
    .from('domain_purchases')
    .insert({ ...soon, status: 'active', price_cents: 1400, currency: 'EUR', created_by: people.owner.userId })
    .throwOnError()
  // Two runs, a day apart by the time they are given, must lead to a single notice.
  await runJobs('follow-domains', new Date(Date.now() + 86_400_000))
  await runJobs('follow-domains', new Date(Date.now() + 2 * 86_400_000))
  const { data } = await client.from('notifications').select('title').like('title', 'Renew %').throwOnError()
  expect(data).toEqual([{ title: `Renew ${soon.domain} before ${ends.slice(0, 10)}` }])
})
