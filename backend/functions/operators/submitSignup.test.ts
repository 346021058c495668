import { expect, it } from 'vitest'
import '~/tools/socket.mjs'
import { backendItself, callFunction, newMachine, newVisitor } from '~/tools/testPeople'

it('keeps who wanted the report, for operators alone, and a few from each machine', async () => {
  const visitor = newVisitor(newMachine())
  const email = `${crypto.randomUUID()}@people.example`
  const send = (values: object) => callFunction(visitor, 'submit-signup', { name: 'Åse Lund', email, ...values })
  expect(await send({ email: 'no address' })).toEqual({ refused: 400 })
  const answers = await Promise.all(Array.from({ length: 11 }, () => send({ company: '', source: 'roi-report' })))
  expect(answers.filter((answer) => answer.refused === 429)).toHaveLength(1)
  const kept = backendItself().from('roi_signups').select('name, company, status').eq('email', email).limit(1)
  expect((await kept).data).toEqual([{ name: 'Åse Lund', company: null, status: 'new' }])
  expect((await visitor.from('roi_signups').select()).data ?? []).toEqual([])
})

it('keeps no wish of a program that fills in the hidden field', async () => {
  const visitor = newVisitor(newMachine())
  const title = crypto.randomUUID()
  const wish = { title, email: 'ase@people.example' }
  const wishes = async () => (await backendItself().from('feature_requests').select('title').eq('title', title)).data
  await callFunction(visitor, 'feature-request-submit', { ...wish, website: 'https://rankings.example' })
  expect(await wishes()).toEqual([])
  await callFunction(visitor, 'feature-request-submit', { ...wish, website: '' })
  expect(await wishes()).toEqual([{ title }])
})
