const messages = new Map()

/** A provider of text messages, which tells what a number has got. */
export default {
  answers: { 'texts.example': undefined },
  receive({ method, headers, url }, _path, bytes) {
    if (method === 'GET') return { body: messages.get(new URL(url, 'http://outside').searchParams.get('to')) ?? [] }
    if (headers.authorization !== 'Bearer secret') return { status: 401 }
    const { to, text } = JSON.parse(bytes)
    messages.set(to, [...(messages.get(to) ?? []), text])
    return { status: 201 }
  },
}
