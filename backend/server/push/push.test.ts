import { createDecipheriv, createECDH, createPublicKey, hkdfSync, randomBytes, verify } from 'node:crypto'
import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newVisitor, runJobs } from '~/tools/testPeople'
import { sealPush } from './sealPush'

const bytes = (text: string) => Buffer.from(text, 'base64url')

it('encrypts a message as the standard has it', () => {
  const key = createECDH('prime256v1')
  key.setPrivateKey(bytes('yfWPiYE-n46HLnH0KqZOF1fJJU3MYrct3AELtAQ-oRw'))
  const keys = {
    p256dh: 'BCVxsr7N_eNgVRqvHtD0zTZsEc6-VV-JvLexhqUzORcxaOzi6-AYWXvTBHm4bjyPjs7Vd8pZGH6SRpkNtoIAiw4',
    auth: 'BTBZMqHH6r4Tts7J_aSIgg',
  }
  const sender = { key, salt: bytes('DGv6ra1nlYgDCS1FRnbzlw') }
  expect(sealPush('When I grow up, I want to be a watermelon', keys, sender).toString('base64url')).toBe(
    'DGv6ra1nlYgDCS1FRnbzlwAAEABBBP4z9KsN6nGRTbVYI_c7VJSPQTBtkgcy27mlmlMoZIIgDll6e3vCYLocInmYWAmS6TlzAC8wEqKK6PBru3jl7A_yl95bQpu6cVPTpK4Mqgkf1CXztLVBSt2Ks3oZwbuwXPXLWyouBWLVWGNWQexSgSxsj_Qulcy4a-fN',
  )
})

/** A browser at the push service that stands in for the real ones. */
function newBrowser(end = '') {
  const key = createECDH('prime256v1')
  const [point, auth] = [key.generateKeys(), randomBytes(16)]
  const endpoint = `https://push.example/${crypto.randomUUID()}${end}`
  const open = (sealed: Buffer) => {
    const [salt, sender] = [sealed.subarray(0, 16), sealed.subarray(21, 86)]
    const derive = (secret: Buffer, grain: Buffer, purpose: Buffer, length: number) =>
      Buffer.from(hkdfSync('sha256', secret, grain, purpose, length))
    const purpose = Buffer.concat([Buffer.from('WebPush: info\0'), point, sender])
    const secret = derive(key.computeSecret(sender), auth, purpose, 32)
    const part = (name: string, length: number) =>
      derive(secret, salt, Buffer.from(`Content-Encoding: ${name}\0`), length)
    const cipher = createDecipheriv('aes-128-gcm', part('aes128gcm', 16), part('nonce', 12))
    return JSON.parse(cipher.update(sealed.subarray(86, -17)).toString())
  }
  return {
    subscription: {
      p_endpoint: endpoint,
      p_keys: { p256dh: point.toString('base64url'), auth: auth.toString('base64url') },
    },
    async received() {
      const kept = await fetch(endpoint.replace('https:/', process.env.OUTSIDE_ADDRESS!))
      const messages: { authorization: string; message: string }[] = await kept.json()
      return messages.map(({ authorization, message }) => ({ authorization, ...open(bytes(message)) }))
    },
  }
}

it('shows news in the browsers of their person, as long as they are wanted there', async () => {
  const [{ client, userId }, other] = await Promise.all([newPerson(), newPerson()])
  const [browser, former] = [newBrowser(), newBrowser('ended')]
  await other.client.rpc('subscribe_browser', browser.subscription).throwOnError()
  await client.rpc('subscribe_browser', browser.subscription).throwOnError()
  await client.rpc('subscribe_browser', former.subscription).throwOnError()
  const wishes = [
    { notification_type: 'mention', push: false, in_app: true },
    { notification_type: 'ticket', push: true, in_app: false },
  ]
  await client.from('notification_preferences').insert(wishes).throwOnError()
  const news = (title: string, type = 'task', is_read = false, user_id = userId) => ({ title, type, is_read, user_id })
  const rows = [
    news('The kiln is cold'),
    news('Aiko mentioned you', 'mention'),
    news('Read already', 'task', true),
    news('For the one before', 'task', false, other.userId),
  ]
  const onlyHere = { ...news('A plate is broken', 'ticket'), link: '/customers/support?tab=open' }
  await backendItself().from('notifications').insert(onlyHere).throwOnError()
  const { data: told } = await backendItself().from('notifications').insert(rows).select('id, title').throwOnError()
  const cold = told.find(({ title }) => title === 'The kiln is cold')!
  await runJobs('push-notification')
  const messages = await browser.received()
  const shown = new Map(messages.map(({ title, url }) => [title, url]))
  expect(shown).toEqual(
    new Map([
      ['The kiln is cold', `/catch-up?notice=${cold.id}`],
      ['A plate is broken', '/customers/support?tab=open'],
    ]),
  )
  const { data: left } = await client.from('push_subscriptions').select('endpoint').throwOnError()
  expect(left).toEqual([{ endpoint: browser.subscription.p_endpoint }])

  const { key } = await callFunction(client, 'push-key', {})
  const [, head, claims, signature] = /t=(.+)\.(.+)\.(.+), k=/.exec(messages[0].authorization) ?? []
  const [x, y] = [bytes(key).subarray(1, 33), bytes(key).subarray(33)].map((half) => half.toString('base64url'))
  const publicKey = createPublicKey({ format: 'jwk', key: { kty: 'EC', crv: 'P-256', x, y } })
  const isFromHere = verify(
    'sha256',
    Buffer.from(`${head}.${claims}`),
    { key: publicKey, dsaEncoding: 'ieee-p1363' },
    bytes(signature!),
  )
  expect([isFromHere, JSON.parse(bytes(claims!).toString()).aud]).toEqual([true, 'https://push.example'])
})

it('shows nothing more on a device that was signed out from elsewhere', async () => {
  const { client: stolen, userId: user_id, email, password } = await newPerson()
  const [own, phone] = [newVisitor(), { platform: 'android', app_id: 'app', token: crypto.randomUUID() }]
  await own.auth.signInWithPassword({ email, password })
  const [browser, other] = [newBrowser(), newBrowser()]
  await own.rpc('subscribe_browser', browser.subscription).throwOnError()
  await stolen.rpc('subscribe_browser', other.subscription).throwOnError()
  await callFunction(stolen, 'register-push-token', phone)
  await own.auth.updateUser({ password: 'cold kilns crack' })
  const { data: left } = await own.from('push_subscriptions').select('endpoint').throwOnError()
  expect(left).toEqual([{ endpoint: browser.subscription.p_endpoint }])
  const row = { endpoint: other.subscription.p_endpoint, keys: other.subscription.p_keys, platform: 'web' }
  expect((await own.from('push_subscriptions').insert({ ...row, user_id })).error?.code).toBe('42501')
})

it('rings for nobody who wants to be left alone, except with their own reminders', async () => {
  const { client, userId: user_id } = await newPerson()
  const browser = newBrowser()
  await client.rpc('subscribe_browser', browser.subscription).throwOnError()
  const quietHours = { enabled: true, startTime: '00:00', endTime: '23:59', days: [0, 1, 2, 3, 4, 5, 6] }
  await client.rpc('set_chat_preferences', { p_changes: { quietHours } }).throwOnError()
  const rows = ['task', 'dm_message', 'reminder'].map((type) => ({ user_id, type, title: type }))
  await backendItself().from('notifications').insert(rows).throwOnError()
  await runJobs('push-notification')
  expect((await browser.received()).map(({ title }) => title)).toEqual(['reminder'])
})

it.each(['android', 'ios'])('tells a phone (%s) what is new for whoever signed in there last', async (platform) => {
  const [former, { client, userId }] = await Promise.all([newPerson(), newPerson()])
  const phone = { platform, app_id: crypto.randomUUID(), device_id: crypto.randomUUID(), token: crypto.randomUUID() }
  const gone = { ...phone, device_id: 'another', token: `${crypto.randomUUID()}ended` }
  const register = (by: typeof client, body: object) => callFunction(by, 'register-push-token', body)
  expect(await register(newVisitor(), phone)).toEqual({ refused: 401 })
  await register(former.client, { ...phone, token: 'an earlier one' })
  await register(former.client, phone)
  await register(client, phone)
  await register(client, gone)
  const rows = [former.userId, userId].map((user_id) => ({ user_id, title: 'The kiln is cold', type: 'task' }))
  const { data: news } = await backendItself().from('notifications').insert(rows).select('id, user_id').throwOnError()
  await runJobs('push-notification')
  const received = async () => {
    const answer = await fetch(`${process.env.OUTSIDE_ADDRESS}/fcm.googleapis.com/${phone.token}`)
    return (await answer.json()).map(({ title, url }: { title: string; url: string }) => [title, url])
  }
  const own = news.find(({ user_id }) => user_id === userId)!
  expect(await received()).toEqual([['The kiln is cold', `/catch-up?notice=${own.id}`]])
  const { data: left } = await client.from('push_subscriptions').select('token').throwOnError()
  expect(left).toEqual([{ token: phone.token }])

  // The sign-in may have ended before the phone could say so.
  await register(newVisitor(), { token: phone.token, is_leaving: true })
  await backendItself().from('notifications').insert(rows).throwOnError()
  await runJobs('push-notification')
  expect(await received()).toHaveLength(1)
})
