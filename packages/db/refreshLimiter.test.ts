import { expect, it, vi } from 'vitest'
import { createRefreshLimiter } from './refreshLimiter'

const token = 'https://backend.example/auth/v1/token'

it.each([
  [`${token}?grant_type=refresh_token`, 'post', true],
  [`${token}?tenant=1&grant_type=refresh_token`, 'POST', true],
  [`${token}?grant_type=refresh_token_v2`, 'POST', false],
  [`${token}?grant_type=password`, 'POST', false],
  [`${token}?grant_type=refresh_token`, 'GET', false],
])('knows whether %s renews the tokens', (url, method, isRenewal) => {
  expect(createRefreshLimiter().handles(url, method)).toBe(isRenewal)
})

it('answers all who ask together from one request', async () => {
  const limiter = createRefreshLimiter()
  const send = vi.fn(async () => Response.json({ access_token: 'new' }))
  const answers = await Promise.all([limiter.run(send), limiter.run(send), limiter.run(send)])
  expect(await Promise.all(answers.map((answer) => answer.json()))).toEqual(Array(3).fill({ access_token: 'new' }))
  expect(send).toHaveBeenCalledOnce()
})

it('pauses as long as the server asks, else ever longer, until one renewal succeeds', async () => {
  let time = 0
  const limiter = createRefreshLimiter(() => time)
  const refuse = (headers = {}) => limiter.run(async () => new Response(null, { status: 429, headers }))
  const pause = () => {
    const start = time
    while (limiter.isLatched()) time += 1000
    return time - start
  }

  await refuse({ 'retry-after': '30' })
  const unsent = vi.fn()
  expect((await limiter.run(unsent)).headers.get('retry-after')).toBe('30')
  expect(unsent).not.toHaveBeenCalled()
  expect(pause()).toBe(30_000)

  const pauses = []
  for (let count = 0; count < 6; count += 1) {
    await refuse()
    pauses.push(pause())
  }
  expect(pauses).toEqual([4_000, 8_000, 16_000, 32_000, 60_000, 60_000])

  await limiter.run(async () => Response.json({}))
  await refuse()
  expect(pause()).toBe(2_000)
})
