import { beforeEach, expect, it, vi } from 'vitest'
import { openNotice, showNotice } from './notices'

const showNotification = vi.fn()
const clients = { matchAll: vi.fn(), openWindow: vi.fn() }

beforeEach(() => {
  vi.stubGlobal('location', { origin: 'https://zorvex.example' })
  vi.stubGlobal('registration', { showNotification })
  vi.stubGlobal('clients', clients)
  vi.clearAllMocks()
})

it.each([
  ['words alone', 'The kiln is cold', 'Zorvex', { body: 'The kiln is cold', data: { url: '/' } }],
  [
    'a message',
    JSON.stringify({ title: 'Aiko', body: 'Ready?', tag: 'chat-dm_message', url: '/chat/1' }),
    'Aiko',
    { body: 'Ready?', tag: 'chat-dm_message', data: { url: '/chat/1' } },
  ],
  ['a call to everybody', '{"tag":"chat-broadcast_mention-7"}', 'Zorvex', { requireInteraction: true }],
])('shows %s', async (_, sent, title, options) => {
  await showNotice(sent)
  expect(showNotification).toHaveBeenCalledWith(title, expect.objectContaining(options))
  const { requireInteraction } = showNotification.mock.lastCall?.[1] ?? {}
  expect(requireInteraction).toBe('requireInteraction' in options ? true : undefined)
})

const page = (url: string, focus = vi.fn(async () => {})) => ({ url, focus, postMessage: vi.fn() })

it('brings the open window forward, and opens one where there is none', async () => {
  const stuck = page(
    'https://zorvex.example/a',
    vi.fn(() => Promise.reject(new Error('Not allowed'))),
  )
  const [other, open, second] = [page('https://other.example/'), page('https://zorvex.example/home'), page('')]
  clients.matchAll.mockResolvedValue([other, stuck, open, second])
  await openNotice('https://halden.zorvex.example/chat/1?t=2#3')
  expect(open.postMessage).toHaveBeenCalledWith({ type: 'SW_NAVIGATE', url: '/chat/1?t=2#3' })
  expect([other, stuck, second].some(({ postMessage }) => postMessage.mock.calls.length > 0)).toBe(false)
  expect(clients.openWindow).not.toHaveBeenCalled()

  clients.matchAll.mockResolvedValue([])
  await openNotice('https://zorvex.example//other.example/x')
  expect(clients.openWindow).toHaveBeenCalledWith('/other.example/x')
})
