import { createHmac } from 'node:crypto'

const bots = new Map()
const turns = [
  { speaker: 'Kari Lunde', text: 'We take the oak shelves for all stores.', start: 0, end: 4 },
  { speaker: 'Maya Okafor', text: 'Good. I will send the drawings by Friday.', start: 5, end: 9 },
]

/** Tells the product of a note-taker, signed as the service does it. */
async function tell(bot, news) {
  const body = JSON.stringify({ id: `${bot.id} ${news.status}`, bot_id: bot.id, ...news })
  const signature = `sha256=${createHmac('sha256', 'signed by the note-taker').update(body).digest('hex')}`
  const headers = { 'content-type': 'application/json', 'x-notetaker-signature': signature }
  return (await fetch(bot.calls, { method: 'POST', headers, body })).status
}

/** Joins meetings. `?status=` has one go on, as it would by itself, and links with "locked" let nobody in. */
export default {
  answers: { 'notetaker.example': undefined },
  async receive({ method, headers, url }, path, bytes) {
    const [, kind, id, act] = path.split('/')
    if (kind === 'talk.webm') return { sound: Buffer.from('sound') }
    if (method === 'GET') {
      const bot = bots.get(id)
      const status = new URL(url, 'http://outside').searchParams.get('status')
      if (!bot) return { status: 404 }
      const end = { recording: { url: 'https://notetaker.example/talk.webm' }, transcript: turns, seconds: 9 }
      if (status) await tell(bot, { status, ...(status === 'done' && end) })
      return { body: { left: bot.left ?? false } }
    }
    if (headers.authorization !== 'Bearer kiln') return { status: 401 }
    if (act === 'leave') {
      bots.get(id).left = true
      return { body: {} }
    }
    const wish = JSON.parse(bytes)
    if (wish.meeting_url.includes('locked')) return { status: 422 }
    const bot = { ...wish, id: `bot-${wish.id}` }
    bots.set(bot.id, bot)
    return { body: { id: bot.id } }
  },
}
