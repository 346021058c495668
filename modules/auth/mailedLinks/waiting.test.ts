/*
 * Checks that a private channel named after an address refuses a message from another person and
 * carries the owner's to a visitor who listens.
 */
import { expect, it } from 'vitest'
import { newPerson, newVisitor } from '~/tools/testPeople'

const openChannel = (client: ReturnType<typeof newVisitor>, email: string) =>
  client.channel(`email-verify:${email}`, { config: { private: true, broadcast: { self: false } } })

it('lets only the owner of an address tell a waiting visitor that it is confirmed', async () => {
  const [owner, other] = await Promise.all([newPerson(), newPerson()])
  const heard: unknown[] = []
  const waiting = openChannel(newVisitor(), owner.email).on('broadcast', { event: 'verified' }, ({ payload }) => {
    heard.push(payload)
  })
  // The messages must wait for SUBSCRIBED, since a broadcast reaches those already listening.
  // Another status rejects, so the test does not hang.
  await new Promise<void>((resolve, reject) =>
    waiting.subscribe((status, error) => (status === 'SUBSCRIBED' ? resolve() : reject(error ?? new Error(status)))),
  )
  await other.client.realtime.setAuth()
  await expect(openChannel(other.client, owner.email).httpSend('verified', {})).rejects.toThrow('no right')
  await owner.client.realtime.setAuth()
  await openChannel(owner.client, owner.email).httpSend('verified', { from: 'owner' })
  // The refused message had the payload {}, so it would show here as an extra entry.
  await expect.poll(() => heard).toEqual([{ from: 'owner' }])
})
