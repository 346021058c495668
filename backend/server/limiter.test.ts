import { expect, it } from 'vitest'
import { limiter } from './limiter'

it('refuses after too many tries, until the oldest is past', () => {
  const { take, giveBack } = limiter(2, 1_000)
  expect([0, 500, 900, 1_001, 1_002].map((now) => take('maya', now))).toEqual([true, true, false, true, false])
  expect(take('jonas', 1_002)).toBe(true)
  giveBack('maya')
  expect(take('maya', 1_003)).toBe(true)
})

it('takes all addresses of one network for one machine', () => {
  const { take } = limiter(1, 1_000)
  const machines = ['2001:db8:1:2::7', '2001:db8:1:2:a:b:c:d', '2001:db8:1:3::7', '192.0.2.7']
  expect(machines.map((machine) => take(`maya@halden.example ${machine}`, 0))).toEqual([true, false, true, true])
})
