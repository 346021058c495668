import { expect, it } from 'vitest'
import { member, newPerson } from '~/tools/testPeople'
import { judgeChange, type RowWrite } from './queuedWrite'
import { sendWrite } from './sendWrite'

it.each([
  ['nothing happened since', { title: 'A' }, 'send'],
  ['the answer to an earlier try was lost', { title: 'B' }, 'arrived'],
  ['somebody else wrote there', { title: 'C' }, 'changed'],
])('judges a change from A to B when %s', (_, current, verdict) => {
  expect(judgeChange(current, { title: 'B' }, { title: 'A' })).toBe(verdict)
})

it('takes an instant for the same in every notation', () => {
  const [page, server] = ['2026-05-14T10:00:00.000Z', '2026-05-14T12:00:00+02:00']
  expect(judgeChange({ due: server }, { due: page }, { due: null })).toBe('arrived')
})

const jobTitle = (person: string, values: object, replaced: object): RowWrite => ({
  kind: 'update',
  resource: 'profiles',
  label: 'Job title',
  key: { column: 'user_id', value: person },
  values: { ...values },
  replaced: { ...replaced },
})

it('keeps what a colleague wrote meanwhile', async () => {
  const { client, userId } = await newPerson()
  await client.from('profiles').update({ job_title: 'Potter' }).eq('user_id', userId)
  const first = jobTitle(userId, { job_title: 'Glazer' }, { job_title: 'Potter' })
  expect(await sendWrite(client, first)).toEqual({ outcome: 'sent' })
  expect(await sendWrite(client, first)).toEqual({ outcome: 'sent' })
  const late = jobTitle(userId, { job_title: 'Kiln master' }, { job_title: 'Potter' })
  expect(await sendWrite(client, late)).toMatchObject({ outcome: 'refused', refusal: 'changed' })
})

it('takes a change that the row rules skip for a refusal', async () => {
  const maya = await member('maya')
  const { data } = await maya.from('profiles').select('user_id').eq('display_name', 'Jonas Lind').single()
  const change = jobTitle(data!.user_id, { job_title: 'Cook' }, {})
  expect(await sendWrite(maya, change)).toMatchObject({ outcome: 'refused', refusal: 'forbidden' })
})

it('keeps the reason of a refusal', async () => {
  const { client } = await newPerson()
  const write: RowWrite = {
    kind: 'call',
    resource: 'cancel_meeting',
    label: 'Meeting',
    values: { p_id: crypto.randomUUID() },
    madeId: '',
  }
  expect(await sendWrite(client, write)).toMatchObject({ outcome: 'refused', code: '42501' })
})
