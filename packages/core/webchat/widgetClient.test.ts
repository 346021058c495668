import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  createReplyPoller,
  createWidgetWatcher,
  fetchWidgetSpeech,
  sendWidgetMessage,
  validateWidget,
  type WidgetAnswer,
} from './widgetClient'

const config = { apiUrl: 'https://chat.example/functions/v1/webchat-ai', anonKey: 'key', workspaceId: 'w' }
const answers: (WidgetAnswer | number)[] = []
const request = vi.fn(async (_address: string, _request: RequestInit) => {
  const next = answers.shift() ?? {}
  return typeof next === 'number' ? new Response('{}', { status: next }) : Response.json(next)
})
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', request)
  vi.stubGlobal('document', { hidden: false })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  answers.length = 0
  request.mockClear()
})

const newPoller = () => {
  const told: string[] = []
  const poller = createReplyPoller(
    config,
    {
      onReplies: (replies) => told.push(...replies.map(({ content }) => content)),
      onAIResumed: () => told.push('AI'),
      onCompleted: (farewell) => told.push(`end ${farewell}`),
      onConnectionLost: () => told.push('lost'),
    },
    (replies) => replies,
  )
  poller.start('c')
  return { told, poller }
}

it('delivers replies before it says that the AI is back, and goes on where nobody speaks of it', async () => {
  const { told } = newPoller()
  const replies = [{ content: 'Bye', timestamp: '1' }]
  answers.push({}, { humanTakeover: true }, { replies, humanTakeover: false }, { replies })
  await vi.advanceTimersByTimeAsync(20_000)
  expect(told).toEqual(['Bye', 'AI'])
})

it('finds logo and faces where the chat is answered, and not on the website around it', async () => {
  const look = { primaryColor: 'blue', accentColor: null, name: 'Halden', logoUrl: '/logo.png', welcomeMessage: null }
  const agent = { name: 'Maya', picture: '/face.png' }
  answers.push({ _branding: look, replies: [{ content: 'Hi', timestamp: '1', agent }] })
  expect(await sendWidgetMessage(config, 'c', [])).toMatchObject({
    _branding: { logoUrl: 'https://chat.example/logo.png' },
    replies: [{ agent: { picture: 'https://chat.example/face.png' } }],
  })
})

it('gives up after five failures in a row, and not before', async () => {
  const { told, poller } = newPoller()
  answers.push(500, 500, 500, 500, {}, 500, 500, 500, 500)
  await vi.advanceTimersByTimeAsync(27_500)
  expect(told).toEqual([])
  answers.push(500)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(told).toEqual(['lost'])
  poller.start('c')
  await vi.advanceTimersByTimeAsync(3500)
  expect(request).toHaveBeenCalledTimes(11)
})

it('tells each change of the looks, and that the chat was switched off', async () => {
  const told: string[] = []
  const look = (primaryColor: string) => ({
    _branding: { primaryColor, accentColor: null, name: 'Halden', logoUrl: null, welcomeMessage: null },
  })
  const watcher = createWidgetWatcher(
    config,
    { onBranding: ({ primaryColor }) => told.push(primaryColor), onDisabled: () => told.push('off') },
    1000,
    look('blue')._branding,
  )
  watcher.start()
  answers.push(look('blue'), look('red'), 500, look('blue'), { _widgetDisabled: true }, look('red'))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(told).toEqual(['red', 'blue', 'off'])
})

it('says why it does not open', async () => {
  answers.push({ error: 'Wrong', _widgetDisabled: true }, { _widgetDisabled: true })
  expect(await validateWidget(config)).not.toHaveProperty('widgetDisabled')
  expect(await validateWidget(config)).toMatchObject({ error: 'Chat disabled by workspace admin.' })
})

it('keeps an answer that came with an error, and sends the end of a long conversation', async () => {
  answers.push({ reply: 'Yes', error: 'slow', _adminError: 'No key' })
  const history = Array.from({ length: 40 }, (_, index) => ({ role: 'user' as const, content: `${index}` }))
  expect(await sendWidgetMessage(config, undefined, history)).toMatchObject({ reply: 'Yes', error: 'No key' })
  const { messages } = JSON.parse(request.mock.calls[0]?.[1].body as string)
  expect([messages.length, messages[0].content]).toEqual([30, '10'])
})

it('names the status where speech fails without words', async () => {
  request.mockResolvedValueOnce(new Response('no', { status: 502 }))
  expect(await fetchWidgetSpeech(config, 'Hello')).toEqual({ ok: false, error: 'HTTP 502' })
  expect(request.mock.calls[0]?.[0]).toBe('https://chat.example/functions/v1/webchat-speech')
})
