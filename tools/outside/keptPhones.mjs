import { generateKeyPairSync, verify } from 'node:crypto'
import { createServer } from 'node:http2'

/** What phones were told, by their tokens. */
export const told = new Map()
export const tell = (token, message) => told.set(token, [...(told.get(token) ?? []), message])

const pem = { privateKeyEncoding: { type: 'pkcs8', format: 'pem' } }
const android = generateKeyPairSync('rsa', {
  modulusLength: 2048,
  ...pem,
  publicKeyEncoding: { type: 'spki', format: 'pem' },
})
const apple = generateKeyPairSync('ec', {
  namedCurve: 'P-256',
  ...pem,
  publicKeyEncoding: { type: 'spki', format: 'pem' },
})

function isSigned(token, key) {
  const [head, claims, signature = ''] = token.split('.')
  const sign = { key, dsaEncoding: 'ieee-p1363' }
  return verify('sha256', Buffer.from(`${head}.${claims}`), sign, Buffer.from(signature, 'base64url'))
}
export const isFromAccount = (assertion) => isSigned(assertion, android.publicKey)

/** The push service for iPhones, which speaks HTTP/2 alone. It knows no phone whose token ends in "ended". */
export async function runApplePush() {
  const server = createServer()
  server.on('stream', async (stream, headers) => {
    const sent = Buffer.concat(await stream.toArray()).toString()
    const token = headers[':path'].split('/').at(-1)
    const answer = (status, body = '') => {
      stream.respond({ ':status': status })
      stream.end(body)
    }
    if (!isSigned(headers.authorization.replace('bearer ', ''), apple.publicKey))
      return answer(403, '{"reason":"InvalidProviderToken"}')
    if (token.endsWith('ended')) return answer(410, '{"reason":"Unregistered"}')
    const { aps, url } = JSON.parse(sent)
    tell(token, { ...aps.alert, url, tag: headers['apns-collapse-id'], app: headers['apns-topic'] })
    return answer(200)
  })
  await new Promise((resolve) => server.listen(0, '127.0.0.1', resolve))
  server.unref()
  return {
    settings: {
      ANDROID_PUSH_ACCOUNT: JSON.stringify({
        project_id: 'zorvex',
        client_email: 'push@zorvex.example',
        private_key: android.privateKey,
        token_uri: 'https://fcm.googleapis.com/token',
      }),
      APPLE_PUSH_ADDRESS: `http://127.0.0.1:${server.address().port}`,
      APPLE_PUSH_KEY: apple.privateKey.replaceAll('\n', '\\n'),
      APPLE_PUSH_KEY_ID: 'KILN',
      APPLE_PUSH_TEAM: 'HALDEN',
      APPLE_PUSH_APP: 'example.zorvex',
    },
    stop: () => server.close(),
  }
}
