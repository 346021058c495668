import { isFromAccount, tell, told } from './keptPhones.mjs'

/** The push service for Android. A `GET` tells what a phone was told, also by that for iPhones; it knows none that ends in "ended". */
export default {
  answers: { 'fcm.googleapis.com': undefined },
  receive({ method, headers }, path, bytes) {
    if (method === 'GET') return { body: told.get(path.split('/').at(-1)) ?? [] }
    if (path.endsWith('/token')) {
      const { grant_type, assertion } = Object.fromEntries(new URLSearchParams(bytes.toString()))
      const isRight = grant_type === 'urn:ietf:params:oauth:grant-type:jwt-bearer' && isFromAccount(assertion)
      return isRight
        ? { body: { access_token: 'kiln', expires_in: 3600 } }
        : { status: 400, body: { error: 'invalid_grant' } }
    }
    if (headers.authorization !== 'Bearer kiln') return { status: 401 }
    const { token, notification, data, android } = JSON.parse(bytes.toString()).message
    if (token.endsWith('ended')) {
      return { status: 404, body: { error: { status: 'NOT_FOUND', details: [{ errorCode: 'UNREGISTERED' }] } } }
    }
    tell(token, { ...notification, ...data, tag: android.notification.tag })
    return { body: { name: `projects/zorvex/messages/${token}` } }
  },
}
