import { expect, it } from 'vitest'
import { createMuteTeller } from './muteTeller'

it('tells the last of several changes, and again what did not arrive', async () => {
  const told: boolean[] = []
  let isOffline = false
  const teller = createMuteTeller((isMuted) => {
    told.push(isMuted)
    return isOffline ? Promise.reject(new Error('offline')) : Promise.resolve()
  })
  for (const isMuted of [true, false, true, false]) teller.tell(isMuted)
  await teller.flush()
  expect(told.splice(0)).toEqual([true, false])
  isOffline = true
  teller.tell(true)
  await teller.flush()
  expect(teller.hasArrived).toBe(false)
  isOffline = false
  await teller.flush()
  expect([told, teller.hasArrived]).toEqual([[true, true], true])
})
