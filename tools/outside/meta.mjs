const sent = new Map()

/** WhatsApp, Instagram and Messenger. The token "token-4711" is that of the account 4711; "over-4711" was good once. */
export default {
  answers: { 'graph.facebook.com': undefined, 'graph.instagram.com': undefined, 'lookaside.fbsbx.com': undefined },
  receive({ method, headers, url }, path, bytes) {
    const { searchParams } = new URL(url, 'http://outside')
    if (searchParams.has('sent_to')) return { body: sent.get(searchParams.get('sent_to')) ?? [] }
    const [, state, account] = /^Bearer (token|over)-(.+)$/.exec(headers.authorization ?? '') ?? []
    if (state === 'over' && method === 'POST') {
      return { status: 401, body: { error: { code: 190, message: 'Session has expired' } } }
    }
    if (!account) return { status: 400, body: { error: { code: 190, message: 'Invalid token' } } }
    if (method === 'POST') {
      const { to, recipient, text, message } = JSON.parse(bytes)
      const person = to ?? recipient.id
      sent.set(person, [...(sent.get(person) ?? []), text?.body ?? message.text])
      return { body: { message_id: `m-${Math.random()}` } }
    }
    if (path.endsWith('/picture')) return { body: { url: 'https://lookaside.fbsbx.com/plate.json' } }
    return { body: { id: account, user_id: account, name: 'Linnea Ek' } }
  },
}
