import { expect, it } from 'vitest'
import { newVisitor } from '~/tools/testPeople'

const home = process.env.TEST_BACKEND ?? ''

async function openConsent(redirectTo: string) {
  const { data } = await newVisitor().auth.signInWithOAuth({ provider: 'google', options: { redirectTo } })
  const answer = await fetch(data.url ?? '')
  return { answer, address: data.url ?? '', seal: /name="seal" value="([^"]+)"/.exec(await answer.text())?.[1] ?? '' }
}

function choose(address: string, form: Record<string, string>) {
  return fetch(address, { method: 'POST', body: new URLSearchParams(form), redirect: 'manual' })
}

it('signs in whoever is chosen on the consent page, and leads back', async () => {
  const email = `${crypto.randomUUID()}@people.example`
  const { address, seal } = await openConsent(`${home}/auth/callback?brand=zorvex`)
  const answer = await choose(address, { seal, name: 'Kari Lunde', email })
  const url = new URL(answer.headers.get('location') ?? '')
  expect(url.pathname + url.search).toBe('/auth/callback?brand=zorvex')
  const words = Object.fromEntries(new URLSearchParams(url.hash.slice(1)))
  const client = newVisitor()
  const tokens = { access_token: words.access_token ?? '', refresh_token: words.refresh_token ?? '' }
  const { data } = await client.auth.setSession(tokens)
  expect(data.user).toMatchObject({
    email,
    app_metadata: { providers: ['google'] },
    user_metadata: { full_name: 'Kari Lunde' },
  })
})

it('keeps the consent page from other sites', async () => {
  const { answer, address } = await openConsent('https://other.example/')
  expect(answer.headers.get('access-control-allow-origin')).toBeNull()
  expect(answer.headers.get('content-security-policy')).toContain("frame-ancestors 'none'")
  const forged = await choose(address, { seal: 'made.up.seal', name: 'Eve', email: 'eve@people.example' })
  expect(forged.status).toBe(400)
})
