import { expect, it, vi } from 'vitest'
import { createAuthRetryFetch } from './authRetryFetch'

const backendAddress = 'https://backend.example'

/** A backend that takes only the token "new", and tells what it was sent. */
function setUp(renewed: string | null = 'new') {
  const sent: string[] = []
  const renew = vi.fn(async () => renewed)
  const onRefused = vi.fn()
  const send = async (...parts: Parameters<typeof fetch>) => {
    const request = new Request(...parts)
    const token = request.headers.get('authorization')
    // A request body can be read only once, so the second entry holds "text" only if the retry was
    // sent with an unread copy.
    sent.push(`${token} ${await request.text()}`)
    return new Response(null, { status: token === 'Bearer new' ? 200 : 401 })
  }
  return { sent, renew, onRefused, fetch: createAuthRetryFetch({ send, backendAddress, renew, onRefused }) }
}

const call = { method: 'POST', body: 'text', headers: { authorization: 'Bearer old' } }

it.each([
  ['an address with options', [`${backendAddress}/rest/v1/labels`, call]],
  ['a request', [new Request(`${backendAddress}/rest/v1/labels`, call)]],
] as [string, Parameters<typeof fetch>][])('sends %s again with the new token', async (_, parts) => {
  const { fetch, sent, renew } = setUp()
  expect((await fetch(...parts)).status).toBe(200)
  expect(sent).toEqual(['Bearer old text', 'Bearer new text'])
  // `renew` gets the bare refused token, without the "Bearer" prefix.
  expect(renew).toHaveBeenCalledWith('old')
})

it('gives no other address a token, however alike', async () => {
  const { fetch, renew } = setUp()
  // This address starts with the same characters as the backend's, so comparing prefixes would not
  // tell them apart.
  expect((await fetch(`${backendAddress}.other.example/rest/v1/labels`, call)).status).toBe(401)
  expect(renew).not.toHaveBeenCalled()
})

it('hands the refusal on when there is no new token', async () => {
  const { fetch, sent, onRefused } = setUp(null)
  expect((await fetch(`${backendAddress}/rest/v1/labels`, call)).status).toBe(401)
  // Without a new token nothing is sent a second time: the caller gets the first 401.
  expect(sent).toHaveLength(1)
  expect(onRefused).toHaveBeenCalledOnce()
})
