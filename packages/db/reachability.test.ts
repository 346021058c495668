import { expect, it } from 'vitest'
import { onReachability, watchRequest } from './reachability'

it('takes the words of a gateway for no answer, and those of a function for one', async () => {
  const heard: boolean[] = []
  onReachability((isReached) => heard.push(isReached))
  const page = new Response('<h1>Bad Gateway</h1>', { status: 502, headers: { 'content-type': 'text/html' } })
  await expect(watchRequest(Promise.resolve(page))).rejects.toThrow('Failed to fetch')
  const refusal = Response.json({ error: 'The other service does not answer' }, { status: 502 })
  expect(await watchRequest(Promise.resolve(refusal))).toBe(refusal)
  expect(heard).toEqual([false, true])
})
