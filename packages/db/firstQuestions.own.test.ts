import { beforeEach, expect, it, vi } from 'vitest'

const address = 'http://localhost/rest/v1/hub_contacts?select=id'
const fresh = vi.fn(async () => new Response('fresh'))

/** The page as it opens again: nothing stays but what the browser keeps. */
async function openPage() {
  vi.resetModules()
  const questions = await import('./firstQuestions')
  const ask = async (init: RequestInit = {}, path = address) =>
    (
      await questions.askOnce(path, { headers: { authorization: 'Bearer old', prefer: 'count=exact' }, ...init }, fresh)
    ).text()
  return { ...questions, ask }
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance', 'Date'] })
  localStorage.clear()
  fresh.mockClear()
  const { ask } = await openPage()
  await ask()
  await ask()
  await ask({ method: 'POST' })
  await ask({}, `${address}&at=gt.2026-05-14T08%3A00%3A00.123Z`)
  vi.advanceTimersByTime(1000)
})

it('asks again at the next opening as who is signed in now and in their language, and hands each answer over once', async () => {
  const early = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('early'))
  const { askFirstQuestions, ask } = await openPage()
  localStorage.setItem('hub-language', 'no')
  askFirstQuestions('new')
  expect(early).toHaveBeenCalledOnce()
  const sent = new Headers(early.mock.calls[0]?.[1]?.headers)
  expect(['authorization', 'prefer', 'accept-language'].map((name) => sent.get(name))).toEqual([
    'Bearer new',
    'count=exact',
    'no',
  ])
  expect(await Promise.all([ask({ headers: { prefer: 'count=exact', 'accept-language': 'no' } }), ask()])).toEqual([
    'early',
    'fresh',
  ])
})

it.each<[string, () => Promise<Response>, () => void]>([
  ['was refused', async () => new Response('', { status: 401 }), () => {}],
  ['never came', () => Promise.reject(new TypeError('offline')), () => {}],
  [
    'may be older than what the person did',
    async () => new Response('early'),
    () => dispatchEvent(new Event('keydown')),
  ],
])('asks afresh where an early answer %s', async (_why, answer, happens) => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(answer)
  const { askFirstQuestions, ask } = await openPage()
  askFirstQuestions('new')
  happens()
  expect(await ask()).toBe('fresh')
})

it('asks alone for what is seen first, and then for all else', async () => {
  let answer = (_response: Response) => {}
  const early = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
    .mockImplementation(async () => new Response('early'))
  const { askFirstQuestions, questionOf, ask } = await openPage()
  const design = 'http://localhost/functions/v1/projects-api?id=1'
  askFirstQuestions('new', [], questionOf(design, 'GET', {}))
  await Promise.resolve()
  expect(early.mock.calls.map(([asked]) => asked)).toEqual([design])
  answer(new Response('design'))
  expect(await Promise.all([ask({ headers: {} }, design), ask()])).toEqual(['design', 'early'])
})

it('asks for today where the page showed another day as today', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('early'))
  const dueOn = (day: string) => `${address}&due=eq.${day}`
  vi.setSystemTime('2026-05-14T12:00')
  await (await openPage()).ask({}, dueOn('2026-05-14'))
  vi.advanceTimersByTime(1000)
  vi.setSystemTime('2026-05-15T12:00')
  const { askFirstQuestions, ask } = await openPage()
  askFirstQuestions('new')
  expect(await ask({}, dueOn('2026-05-15'))).toBe('early')
})
