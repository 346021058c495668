import { expect, it, vi } from 'vitest'
import { hearNotionAnswer, relayNotionOAuthCode } from './notionAnswer'

/** Comes back from Notion in a small window, and says what the page that asked for "kiln" hears. */
async function comeBack(query: string, opener: object | null) {
  history.replaceState(null, '', `/integrations/callback/notion${query}`)
  vi.stubGlobal('opener', opener)
  const close = vi.spyOn(window, 'close').mockImplementation(() => undefined)
  const heard: object[] = []
  const stop = hearNotionAnswer('kiln', (answer) => heard.push(answer))
  const isRelayed = relayNotionOAuthCode()
  await new Promise((resolve) => setTimeout(resolve, opener ? 50 : 1200))
  stop()
  return { isRelayed, heard, isClosed: close.mock.calls.length > 0 }
}

const answer = { code: '7', state: 'kiln' }

it('hands the code of Notion to the page that asked, and no other one', async () => {
  const page = {
    postMessage: (data: object) => window.dispatchEvent(new MessageEvent('message', { data, origin: location.origin })),
  }
  expect(await comeBack('?code=7&state=kiln', page)).toEqual({ isRelayed: true, heard: [answer], isClosed: true })
  expect(await comeBack('?code=7&state=kiln', null)).toEqual({ isRelayed: true, heard: [answer], isClosed: true })
  expect(await comeBack('?code=7&state=somebody', page)).toMatchObject({ isRelayed: true, heard: [] })
  expect(await comeBack('?code=7', null)).toMatchObject({ heard: [] })
})

it('stays open without a code', async () => {
  expect(await comeBack('?error=access_denied', null)).toEqual({ isRelayed: false, heard: [], isClosed: false })
})
