/*
 * Checks who may spend money at the phone provider, and how much in a day. The tests share one
 * backend with its own provider settings, and each starts a fresh company through the same
 * functions that people use. The first test runs in a strict order: all is refused, an operator
 * opens telephony, then a number, a call and many purchases use up the day. Because spending adds
 * up per company, a purchase added earlier changes the counts expected later.
 */
import { afterAll, expect, it } from 'vitest'
import { backendWithAi } from '~/tools/backendWithAi'
import { instruct } from '~/tools/providerCalls'
import { callFunction } from '~/tools/testPeople'

const settings = { TWILIO_ACCOUNT: 'ACORDER', TWILIO_KEY: 'kiln', TWILIO_KEY_SECRET: 'kiln', TWILIO_APP: 'AP1' }
const backend = await backendWithAi((_, answer) => answer.end('{}'), settings)
afterAll(() => backend.stop())

type Client = Awaited<ReturnType<typeof backend.signIn>>['client']

let numbers = 0
const buy = (client: Client, workspaceId: string) => {
  // Each try takes a new number, refused ones too: the first is +442079470000, the next ends in
  // 01. Two digits keep the length right for up to a hundred tries in both tests together.
  const phoneNumber = `+4420794700${String(numbers++).padStart(2, '0')}`
  return callFunction(client, 'telecom-purchase-number', { workspaceId, countryCode: 'GB', phoneNumber })
}
const begin = async (client: Client, name: string): Promise<string> =>
  (await callFunction(client, 'provision-workspace', { name })).workspace_id

it('orders nothing for a company before an operator opens telephony, and never more than a day has', async () => {
  const { client } = await backend.signIn('jonas')
  const workspaceId = await begin(client, 'Kiln and Call')
  const search = { workspaceId, countryCode: 'GB', type: 'local' }
  expect(await callFunction(client, 'telecom-search-numbers', search)).toMatchObject({ isOpen: false, numbers: [] })
  expect(await buy(client, workspaceId)).toEqual({ refused: 403 })
  // Nothing is bought with `skipPurchase`, yet a number that is already held is refused as well
  // while telephony is closed.
  const held = { phoneNumber: '+442079460151', twilioSid: 'PN1', skipPurchase: true }
  const taken = { workspaceId, countryCode: 'GB', ...held }
  expect(await callFunction(client, 'telecom-purchase-number', taken)).toEqual({ refused: 403 })

  const open = { p_key: 'telephony', p_workspace_id: workspaceId, p_enabled: true }
  // The error is read here instead of thrown; 42501 is the code of Postgres for a missing
  // privilege.
  expect((await client.rpc('set_flag_override', open)).error).toMatchObject({ code: '42501' })
  const operator = await backend.signIn('operator@zorvex.example')
  await operator.client.rpc('set_flag_override', open).throwOnError()
  const { phoneNumber } = await buy(client, workspaceId)
  const { data } = await client.auth.getUser()
  const own = client.from('user_phone_numbers').update({ assigned_to: data.user!.id }).eq('phone_number', phoneNumber)
  await own.throwOnError()
  const ring = async (to: string, callId: string = crypto.randomUUID()) =>
    callFunction(client, 'telecom-call', { action: 'call', callId, workspaceId, to })
  expect(await ring('+881612345678')).toEqual({ refused: 422 })
  const callId = crypto.randomUUID()
  expect(await ring('+4722000101', callId)).toMatchObject({ begun: { status: 'ringing' } })
  // Plays the provider's first question about a browser call: `From` has to name the person who
  // began it, or the answer is a rejection.
  const dial = { From: `client:${data.user!.id}`, CallSid: 'CA1', callId }
  const { text } = await instruct(dial, `${backend.address}/functions/v1/service-call/twilio`)
  // What is left of 20 dollars lasts longer than any call may.
  expect(text).toContain('timeLimit="14400"')

  // Another company of the same person has no day of its own.
  const second = await begin(client, 'Kiln and Text')
  await operator.client.rpc('set_flag_override', { ...open, p_workspace_id: second }).throwOnError()
  const bought = []
  // oxlint-disable-next-line no-await-in-loop -- so many at once would only wait for each other
  for (let time = 0; time < 34; time++) bought.push(await buy(client, time % 2 ? workspaceId : second))
  // Even turns buy for the second company and odd ones for the first, 17 tries each. Refusals
  // carry no `phoneNumberId`, so the filter counts purchases alone.
  expect(bought.filter(({ phoneNumberId }) => phoneNumberId)).toHaveLength(16)
  expect(bought.at(-1)).toEqual({ refused: 429 })
  const { client: maya } = await backend.signIn('maya')
  const { data: halden } = await maya.from('workspaces').select('id').eq('name', 'Halden Ceramics').single()
  expect(await buy(maya, halden!.id)).toMatchObject({ phoneNumberId: expect.any(String) })
})

it('lets the companies of operators order from the start', async () => {
  const { client } = await backend.signIn('operator@zorvex.example')
  expect(await buy(client, await begin(client, 'Kiln of Operators'))).toMatchObject({
    phoneNumberId: expect.any(String),
  })
})
