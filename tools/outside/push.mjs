const messages = new Map()

/** The push service of a browser: it keeps what is sent to an address, and knows none that ends in "ended". */
export default {
  answers: { 'push.example': undefined },
  receive({ method, headers }, path, bytes) {
    if (method === 'GET') return { body: messages.get(path) ?? [] }
    if (path.endsWith('ended')) return { status: 410 }
    const { authorization } = headers
    messages.set(path, [...(messages.get(path) ?? []), { authorization, message: bytes.toString('base64url') }])
    return { status: 201 }
  },
}
