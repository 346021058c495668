const sent = new Map()
const posts = []
const page = { id: 'page', name: 'Halden Ceramics', access_token: 'of the page' }
const profile = { id: 'profile', username: 'haldenceramics' }

/** What somebody writes on their page and profile; the rest is for messages. */
function receivePost({ method, url }, path, bytes) {
  const { searchParams } = new URL(url, 'http://outside')
  if (searchParams.has('published')) {
    return { body: posts.filter((post) => JSON.stringify(post).includes(searchParams.get('published'))) }
  }
  if (path.endsWith('/me/accounts')) return { body: { data: [{ ...page, instagram_business_account: profile }] } }
  if (searchParams.get('fields') === 'id,name') return { body: { id: 'kari', name: 'Kari Lunde' } }
  if (searchParams.get('fields') === 'status_code') return { body: { status_code: 'FINISHED' } }
  const [, place] = /\/(?:page|profile)\/(\w+)$/.exec(path) ?? []
  if (method !== 'POST' || !place) return undefined
  const { access_token, ...post } = JSON.parse(bytes)
  if (access_token !== page.access_token) return { status: 400, body: { error: { message: 'Invalid token' } } }
  posts.push({ place, ...post })
  return { body: { id: `${place}-${posts.length}` } }
}

/** WhatsApp, Instagram and Messenger. The token "token-4711" is that of the account 4711; "over-4711" was good once. */
export default {
  consent: 'www.facebook.com/v23.0/dialog/oauth',
  tokens: 'graph.facebook.com/v23.0/oauth/access_token',
  answers: { 'graph.facebook.com': undefined, 'graph.instagram.com': undefined, 'lookaside.fbsbx.com': undefined },
  receive(request, path, bytes) {
    const post = receivePost(request, path, bytes)
    if (post) return post
    const { method, headers, url } = request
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
