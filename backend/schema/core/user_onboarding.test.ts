import { expect, it } from 'vitest'
import '~/tools/socket.mjs'
import { newPerson } from '~/tools/testPeople'

it('remembers each finished tour once, also when two tabs finish at the same time, and for that person alone', async () => {
  const [person, other] = [await newPerson(), await newPerson()]
  const finish = (p_tour: string) => person.client.rpc('complete_tour', { p_tour }).throwOnError()
  await Promise.all([finish('frame'), finish('first-deal'), finish('frame')])
  const read = async ({ client }: typeof person) =>
    (await client.from('user_onboarding').select('completed_tours').throwOnError()).data
  expect((await read(person)).map((row) => row.completed_tours.toSorted())).toEqual([['first-deal', 'frame']])
  expect(await read(other)).toEqual([])
})
