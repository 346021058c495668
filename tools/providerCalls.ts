import { createHmac } from 'node:crypto'

/** Where the telephone provider asks what to do with calls. */
export const providerAddress = () => `${process.env.TEST_BACKEND}/functions/v1/service-call/twilio`

/** Asks for instructions as the provider does, signed with what it asks. */
export async function instruct(fields: Record<string, string>, url = providerAddress(), secret = 'signed by twilio') {
  const signed = Object.entries(fields).toSorted(([a], [b]) => (a < b ? -1 : 1))
  const signature = createHmac('sha1', secret).update(url + signed.flat().join(''))
  const answer = await fetch(url, {
    method: 'POST',
    headers: { 'x-twilio-signature': signature.digest('base64') },
    body: new URLSearchParams(fields),
  })
  return { status: answer.status, text: await answer.text() }
}

/** An address or a value in its instructions. */
export const linkIn = (text: string, name: string) =>
  new RegExp(`${name}="([^"]+)"`).exec(text)?.[1]?.replaceAll('&amp;', '&') ?? ''
