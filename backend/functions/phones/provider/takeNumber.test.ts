/*
 * Takes numbers through their whole life: found in the provider's account, bought, adopted, pooled
 * and given to a workspace. One backend serves all the tests, and they work on the same account,
 * so what one test takes stays taken for those after it. The tests therefore use different
 * numbers, and come back to +442079460151 only to show that a number in use is left alone.
 * Workspace members call the telecom functions, while the operator goes through
 * admin-phone-reconcile.
 */
import { afterAll, expect, it } from 'vitest'
import { backendWithAi } from '~/tools/backendWithAi'
import { callFunction } from '~/tools/testPeople'

const settings = { TWILIO_ACCOUNT: 'AC1', TWILIO_KEY: 'kiln', TWILIO_KEY_SECRET: 'kiln', TWILIO_APP: 'AP1' }
/**
 * The model gives the same answer to whatever it is asked, so finding these words as the intent
 * further down shows that its reply came through.
 */
const backend = await backendWithAi((_, answer) => {
  answer.writeHead(200, { 'content-type': 'application/json' })
  answer.end(JSON.stringify({ choices: [{ message: { content: 'Book a table' } }] }))
}, settings)
afterAll(() => backend.stop())

const readWorkspace = async (client: Awaited<ReturnType<typeof backend.signIn>>['client']) =>
  (await client.from('workspaces').select('id').eq('name', 'Halden Ceramics').single().throwOnError()).data.id

it('gives a number of the account to one workspace, once, and leads its calls here', async () => {
  const { client } = await backend.signIn('maya')
  const own = { workspaceId: await readWorkspace(client), countryCode: 'GB' }
  // A function, because the search is repeated once the number is taken and must then no longer
  // offer it.
  const search = () => callFunction(client, 'telecom-search-numbers', { ...own, type: 'local' })
  const [held] = (await search()).ownedNumbers
  expect(held).toMatchObject({ phoneNumber: '+442079460151', twilioSid: 'PN1' })
  // With skipPurchase the number is taken from those already held instead of being bought. The
  // changes come last, so they override what the search returned.
  const take = (changes = {}) =>
    callFunction(client, 'telecom-purchase-number', { ...own, ...held, skipPurchase: true, ...changes })
  // The sid stays PN1 while the number differs, so the pair does not match and nothing is taken.
  expect(await take({ phoneNumber: '+442079460152' })).toEqual({ refused: 404 })
  // Two requests at the same moment must end in one row: both get an answer, with the same id.
  const [first, second] = await Promise.all([take(), take()])
  expect(first).toMatchObject({ phoneNumber: held.phoneNumber, isTestNumber: false })
  expect(second.phoneNumberId).toBe(first.phoneNumberId)
  expect((await search()).ownedNumbers).toEqual([])
  const row = client.from('phone_numbers').select('provider_sid, verification_status').eq('id', first.phoneNumberId)
  expect((await row.single()).data).toEqual({ provider_sid: 'PN1', verification_status: 'verified' })

  const messages = [{ role: 'user', content: 'A table for two, please' }]
  const heard = await callFunction(client, 'test-ai-receptionist', { phoneNumberId: first.phoneNumberId, messages })
  expect(heard.intent).toBe('Book a table')
})

it('buys a number once, and says where a country wants to know the company first', async () => {
  const { client } = await backend.signIn('maya')
  const { data: workspace } = await client
    .from('workspaces')
    .select('id')
    .eq('name', 'Halden Ceramics')
    .single()
    .throwOnError()
  const buy = (phoneNumber: string, countryCode = 'GB') =>
    callFunction(client, 'telecom-purchase-number', { workspaceId: workspace.id, countryCode, phoneNumber })
  // The same holds for buying: the second request gets the number of the first, not an error or
  // another row.
  const [first, second] = await Promise.all([buy('+442079460150'), buy('+442079460150')])
  expect(first.phoneNumberId).toEqual(expect.any(String))
  expect(second.phoneNumberId).toBe(first.phoneNumberId)
  expect(await buy('+493012345678', 'DE')).toEqual({ refused: 422 })
})

it('reads the code for a number out that the workspace has elsewhere', async () => {
  const { client } = await backend.signIn('maya')
  // This number is not bought. It is only added to the workspace, and the code is then read out in
  // a call to it.
  const own = { p_workspace_id: await readWorkspace(client), p_phone_number: '+442079460177', p_country_code: 'GB' }
  const { data: phoneId } = await client.rpc('add_own_number', own).throwOnError()
  expect(await callFunction(client, 'twilio-verify-code', { phoneId, way: 'call' })).toEqual({ isSent: true })
})

it('compares the account with all numbers for whoever runs the platform, and adopts none that is taken', async () => {
  const { client } = await backend.signIn('operator@zorvex.example')
  const ask = (body: object) => callFunction(client, 'admin-phone-reconcile', body)
  // Nothing of the sample was bought there, and its only number is in use. Other tests buy some in the same account.
  const { unused, ...others } = await ask({ action: 'compare' })
  expect(others).toEqual({ missingInAccount: [], elsewhere: [] })
  expect(unused).not.toContain('+442079460151')
  const adopted = { phoneNumber: '+442079460151', countryCode: 'GB', twilioSid: 'PN1', skipPurchase: true }
  expect(await ask({ action: 'adopt', ...adopted })).toEqual({ refused: 409 })
})

it('takes numbers that nobody has into the pool, and gives them to a workspace', async () => {
  const { client } = await backend.signIn('operator@zorvex.example')
  const ask = (body: object) => callFunction(client, 'admin-phone-reconcile', body)
  const number = '+442079460159'
  const account = `${process.env.OUTSIDE_ADDRESS}/api.twilio.com/2010-04-01/Accounts/AC1/IncomingPhoneNumbers.json`
  const body = new URLSearchParams({ PhoneNumber: number })
  // Bought directly at the provider, past the backend, so that the account holds a number of which
  // no workspace knows.
  await fetch(account, { method: 'POST', headers: { authorization: 'Basic kiln' }, body })
  // The lists may hold numbers of other tests too, so only the presence of these is checked. The
  // number in use is skipped.
  expect(await ask({ action: 'import' })).toMatchObject({
    imported: expect.arrayContaining([number]),
    skipped: expect.arrayContaining(['+442079460151']),
    webhooksFixed: expect.arrayContaining([number]),
  })
  // Once in the pool, the number is known and a second import leaves it out.
  expect((await ask({ action: 'import' })).imported).not.toContain(number)

  const read = async () => {
    const rows = client.from('phone_numbers').select('id, workspace_id, provider_sid, is_sms_enabled')
    return (await rows.eq('phone_number', number).single().throwOnError()).data
  }
  // Read before the number is handed over, to show afterwards that its sid and its setting for
  // texts came along. The id may change, so any string will do.
  const waiting = await read()
  const { data } = await client.rpc('workspace_names', { p_search: 'Halden Ceramics' }).throwOnError()
  const targetWorkspaceId = data[0]?.id
  await ask({ action: 'reassign_number', phoneNumberId: waiting.id, targetWorkspaceId })
  expect(await read()).toMatchObject({ ...waiting, id: expect.any(String), workspace_id: targetWorkspaceId })
  // Read as a member, not as the operator, to show that the workspace can really see its new
  // number.
  const { client: member } = await backend.signIn('maya')
  const own = member.from('user_phone_numbers').select('phone_number').eq('phone_number', number)
  expect((await own.throwOnError()).data).toHaveLength(1)
})

it('lets colleagues without a number reach the provider, who answer with their group', async () => {
  const { client } = await backend.signIn('nadia')
  const workspaceId = await readWorkspace(client)
  const { data: numbers } = await client.from('user_phone_numbers').select('assigned_to').throwOnError()
  const { data: own } = await client.auth.getUser()
  // Makes sure of the condition first: if Nadia had a number of her own, the pass would prove
  // nothing.
  expect(numbers.some(({ assigned_to }) => assigned_to === own.user?.id)).toBe(false)
  expect((await callFunction(client, 'telecom-voice-token', { workspaceId })).pass).toEqual(expect.any(String))
})

it('makes a number that waits in the pool the sender of a country', async () => {
  const { client } = await backend.signIn('operator@zorvex.example')
  const ask = (body: object) => callFunction(client, 'admin-phone-reconcile', body)
  const phoneNumber = '+3545550100'
  const account = `${process.env.OUTSIDE_ADDRESS}/api.twilio.com/2010-04-01/Accounts/AC1/IncomingPhoneNumbers.json`
  const body = new URLSearchParams({ PhoneNumber: phoneNumber })
  const bought = await fetch(account, { method: 'POST', headers: { authorization: 'Basic kiln' }, body })
  // Adopting needs the provider's sid along with the number, so it is kept from the purchase.
  const { sid: twilioSid } = await bought.json()
  // The account may hold numbers beside it that nobody uses any more.
  expect((await ask({ action: 'import' })).imported).toContain(phoneNumber)
  const adopted = { phoneNumber, countryCode: 'IS', twilioSid, skipPurchase: true }
  expect(await ask({ action: 'adopt', ...adopted })).toEqual({ phoneNumber })
  const waiting = client.from('phone_numbers').select('id').eq('phone_number', phoneNumber)
  // As a sender the number no longer waits among phone_numbers. The account still holds it, so the
  // import that follows must recognise it and not put it back into the pool.
  expect((await waiting.throwOnError()).data).toEqual([])
  expect((await ask({ action: 'import' })).imported).not.toContain(phoneNumber)
})
