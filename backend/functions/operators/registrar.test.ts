/*
 * Tests the domain function against the backend: a person without a platform role is refused, a
 * support operator gets the data, and a repeated renewal counts once.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson } from '~/tools/testPeople'

it('looks up a domain and renews it once for each request', async () => {
  const [operator, person] = await Promise.all([newPerson('Kim'), newPerson()])
  await backendItself().from('platform_users').insert({ user_id: operator.userId, role: 'support' }).throwOnError()
  const domain = { sld: `kiln-${crypto.randomUUID().slice(0, 8)}.co`, tld: 'uk' }
  const ask = (wish: object, { client } = operator) => callFunction(client, 'enom-api', { ...domain, ...wish })
  expect(await ask({ action: 'get_domain_info' }, person)).toEqual({ refused: 403 })
  expect(await ask({ action: 'get_domain_info' })).toMatchObject({ status: 'active', expirationDate: '2027-03-01' })
  const renewal = { action: 'renew_domain', years: 2, request_id: crypto.randomUUID() }
  // Both calls carry the same request_id. Two years on 2027-03-01 give 2029-03-01, while a second
  // renewal would have led to 2031.
  const twice = await Promise.all([ask(renewal), ask(renewal)])
  expect(twice.map(({ newExpirationDate }) => newExpirationDate)).toEqual(['2029-03-01', '2029-03-01'])
  expect(await ask({ action: 'get_domain_info', sld: 'unknown' })).toMatchObject({ error: 'This domain is not ours' })
})
