import { runInNewContext } from 'node:vm'
import { expect, it } from 'vitest'
import { readClock } from '~/shared/talks/webchat'
import { originsIn, topQuestions, sumStats } from './bots'
import { buildWidgetSnippet } from './widgetSnippet'

const values = { workspaceId: 'w', welcomeMessage: 'Hi', primaryColor: '#fff', name: 'Halden' }

it('writes a snippet that hands every value on as it is, whatever stands in it', () => {
  const odd = `It's "new"\n</script><script>alert(1)</script> \\ \u2028`
  const snippet = buildWidgetSnippet('https://a.example', {
    ...values,
    welcomeMessage: odd,
    logoUrl: `https://x.example/'"`,
  })
  expect(snippet.match(/<\/script/g)).toHaveLength(1)
  const script = snippet.slice(snippet.indexOf('<script>') + 8, snippet.lastIndexOf('</script>'))
  const page = { readyState: 'loading' }
  const window: { aiChat?: { q: ArrayLike<unknown>[] }; addEventListener: () => void } = {
    addEventListener: () => undefined,
  }
  const scope = {
    window,
    document: page,
    aiChat: (...call: unknown[]) => window.aiChat && Reflect.apply(window.aiChat as never, null, call),
  }
  runInNewContext(script, scope)
  const [name, options] = Array.from(window.aiChat!.q[0]!)
  expect(name).toBe('init')
  expect({ ...(options as object) }).toEqual({ ...values, welcomeMessage: odd, logoUrl: `https://x.example/'"` })
})

it('leaves out what is not set', () => {
  const snippet = buildWidgetSnippet('https://a.example', {
    ...values,
    siteToken: null,
    accentColor: '',
    logoUrl: null,
  })
  expect(snippet).not.toMatch(/siteToken|accentColor|logoUrl/)
  expect(buildWidgetSnippet('https://a.example', undefined)).toBe('')
})

it('reads websites between commas', () => {
  expect(originsIn(' https://a.example , ,b.example')).toEqual(['https://a.example', 'b.example'])
})

it('counts questions that differ in letters and blanks only as one', () => {
  const asked = ['Oven-safe?', ' oven-safe? ', 'x'.repeat(200), 'OVEN-SAFE?', 7]
  expect(topQuestions(asked.map((user_message) => ({ user_message })))).toEqual([
    { question: 'oven-safe?', count: 3 },
    { question: 'x'.repeat(140), count: 1 },
  ])
})

it('sums days that lack a figure', () => {
  const day = { bot_id: 'b', widget_opens: 2, leads_captured: 1, messages_sent: 3, page_views: null }
  expect(sumStats([day, day]).get('b')).toEqual({ chats: 4, leads: 2, messages: 6, page_views: 0 })
})

it('reads the clock of a transcript as the reader writes times', () => {
  expect(['12:05:09 AM', '02:05:09 PM', '14:05'].map((clock) => readClock(clock, 'nb'))).toEqual([
    '00:05',
    '14:05',
    '14:05',
  ])
})
