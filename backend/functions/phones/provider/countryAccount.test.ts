import { afterAll, expect, it, vi } from 'vitest'
import { openAttackedBackend } from '~/tools/attackedBackend'
import { instruct, linkIn } from '~/tools/providerCalls'
import { backendItself, callFunction, newTeam, newVisitor, runJobs } from '~/tools/testPeople'

const main = { ACCOUNT: 'ACKILN', KEY: 'kiln', KEY_SECRET: 'kiln', APP: 'AP1' }
const ofNorway = {
  ACCOUNT_NO: 'ACNO',
  TOKEN_NO: 'signed by norway',
  KEY_NO: 'SK2',
  KEY_SECRET_NO: 'kiln',
  APP_NO: 'AP2',
}
for (const [name, value] of Object.entries({ ...main, ...ofNorway })) vi.stubEnv(`TWILIO_${name}`, value)
const end = await openAttackedBackend()
afterAll(end)
const address = `${process.env.TEST_BACKEND}/functions/v1/service-call/twilio`

const newNumber = () => `+4722${String(Math.floor(Math.random() * 1e6)).padStart(6, '0')}`
const operator = newVisitor()
const password = process.env.SAMPLE_PASSWORD ?? ''
await operator.auth.signInWithPassword({ email: 'operator@zorvex.example', password })

async function newCaller() {
  const team = await newTeam('owner')
  const open = { p_key: 'telephony', p_workspace_id: team.workspaceId, p_enabled: true }
  await operator.rpc('set_flag_override', open).throwOnError()
  return team
}

it('serves each number by the account that holds it, also where its country has one of its own', async () => {
  const { workspaceId, people } = await newCaller()
  const { client, userId } = people.owner
  const [before, after] = [newNumber(), newNumber()]
  // One lies in the main account from earlier on.
  const list = `${process.env.OUTSIDE_ADDRESS}/api.twilio.com/2010-04-01/Accounts/ACKILN/IncomingPhoneNumbers.json`
  const body = new URLSearchParams({ PhoneNumber: before })
  await fetch(list, { method: 'POST', headers: { authorization: 'Basic kiln' }, body })
  const buy = async (phoneNumber: string): Promise<string> => {
    const wish = { workspaceId, countryCode: 'NO', phoneNumber }
    return (await callFunction(client, 'telecom-purchase-number', wish)).phoneNumberId
  }
  const ids = [await buy(before), await buy(after)]
  const { missingInAccount } = await callFunction(operator, 'admin-phone-reconcile', { action: 'mend' })
  expect(missingInAccount).toEqual([])
  const numbers = client.from('phone_numbers').select('is_active').in('id', ids)
  expect((await numbers.throwOnError()).data).toEqual([{ is_active: true }, { is_active: true }])

  const read = async (id: string) => {
    const row = client.from('hub_communication_logs').select('status').eq('id', id)
    return (await row.single().throwOnError()).data.status
  }
  for (const [index, { number, account, secret, sid }] of [
    { number: before, account: 'ACKILN', secret: 'signed by twilio', sid: 'CA-main' },
    { number: after, account: 'ACNO', secret: 'signed by norway', sid: 'CA-norway' },
  ].entries()) {
    /* oxlint-disable no-await-in-loop -- nobody makes two calls at once */
    const to = `+479300000${index}`
    const text = await callFunction(client, 'initiate-ai-sms-test', { phoneNumberId: ids[index], to })
    await runJobs('send-text')
    expect(await read(text.id), account).toBe('sent')

    const assign = (assigned_to: string | null) =>
      client.from('user_phone_numbers').update({ assigned_to }).eq('workspace_id', workspaceId)
    await assign(null).throwOnError()
    await assign(userId).eq('phone_number', number).throwOnError()
    const callId = crypto.randomUUID()
    await callFunction(client, 'telecom-call', { action: 'call', callId, workspaceId, to: '+4722000101' })
    const { pass } = await callFunction(client, 'telecom-voice-token', { workspaceId, callId })
    expect(JSON.parse(atob(pass.split('.')[1])).sub).toBe(account)
    const told = { From: `client:${userId}`, AccountSid: account, CallSid: sid, callId }
    expect((await instruct(told, address, 'signed by somebody')).status).toBe(401)
    const { text: markup } = await instruct(told, address, secret)
    await instruct({ AccountSid: account, CallStatus: 'in-progress' }, linkIn(markup, 'statusCallback'), secret)
    // An account that does not know the call would say that it is over.
    await runJobs('watch-phone-call', new Date(Date.now() + 120_000))
    expect(await read(callId), account).toBe('in-progress')
    await backendItself().from('hub_communication_logs').update({ ai_handled: true }).eq('id', callId).throwOnError()
    expect(await callFunction(client, 'twilio-end-call', { logId: callId })).toEqual({ success: true })
    expect(await read(callId), account).toBe('completed')
    /* oxlint-enable no-await-in-loop */
  }

  const open = (wish: object) => callFunction(operator, 'keep-telecom-keys', { country: 'NO', ...wish })
  expect(await open({ token: 'of somebody else' })).toEqual({ refused: 422 })
  expect(await open({ account: 'AC3' })).toEqual({ refused: 409 })
  expect(await open({ token: 'signed by norway' })).toEqual({ kept: true })
}, 120_000)

it('calls in the name of a number that an account holds, where the own one is elsewhere', async () => {
  const { workspaceId, people } = await newCaller()
  const { client, userId } = people.owner
  const [held, own] = [newNumber(), newNumber()]
  await callFunction(client, 'telecom-purchase-number', { workspaceId, countryCode: 'NO', phoneNumber: held })
  const backend = backendItself()
  const row = { workspace_id: workspaceId, phone_number: own, country_code: 'NO', assigned_to: userId }
  await backend.from('user_phone_numbers').insert(row).throwOnError()
  const elsewhere = { provider: 'external', verification_status: 'verified' }
  await backend.from('phone_numbers').update(elsewhere).eq('phone_number', own).throwOnError()
  const callId = crypto.randomUUID()
  await callFunction(client, 'telecom-call', { action: 'call', callId, workspaceId, to: '+4722000101' })
  const { account } = await callFunction(client, 'telecom-voice-token', { workspaceId, callId })
  const told = { From: `client:${userId}`, AccountSid: account ?? 'ACKILN', CallSid: 'CA-elsewhere', callId }
  const { text } = await instruct(told, address, account ? 'signed by norway' : undefined)
  expect(text).toMatch(/callerId="\+\d+"/)
  expect(text).not.toContain(own)
})

it('gives a number to one of two companies that buy it at the same moment', async () => {
  const teams = await Promise.all([newCaller(), newCaller()])
  const phoneNumber = newNumber()
  const answers = await Promise.all(
    teams.map(({ workspaceId, people }) =>
      callFunction(people.owner.client, 'telecom-purchase-number', { workspaceId, countryCode: 'NO', phoneNumber }),
    ),
  )
  expect(answers).toContainEqual({ refused: 409 })
  expect(answers).toContainEqual(expect.objectContaining({ phoneNumber }))
})
