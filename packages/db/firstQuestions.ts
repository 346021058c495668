import { spokenLanguage } from './spokenLanguage'
import { localText, readJson } from './textStore'

/** A reading of the backend, without who asks. */
export type Question = { address: string; method: string; headers: [name: string, value: string][] }
type EarlyAnswers = Map<string, Promise<Response | undefined>>

declare global {
  interface Window {
    /** Filled by the page document, and taken by the scripts that come after it. */
    __zorvexEarlyAnswers?: EarlyAnswers
  }
}

const storedKey = 'zorvex:first_questions'
const mostPages = 20
const mostQuestions = 20
/** These bring the content. The backend answers them sooner while it is asked nothing else. */
const firstOnes = 5
/** In milliseconds. What is asked later belongs to something that the person did. */
const opening = 10_000

const pageOf = ({ pathname, search }: Location) => pathname + search
export const questionOf = (address: string, method: string, headers: RequestInit['headers']): Question => ({
  address,
  method,
  headers: [...new Headers(headers)].filter(([name]) => !/^(authorization|accept-language|x-client-info)$/.test(name)),
})

/** Here, as addresses name it. */
export const nearDay = (count: number) =>
  new Date(Date.now() + count * 86_400_000 - new Date().getTimezoneOffset() * 60_000).toISOString().slice(0, 10)
/** A page that shows today asks for another day tomorrow. */
const withoutDays = (address: string) =>
  [-1, 0, 1].reduce((text, count) => text.replaceAll(nearDay(count), `{${count}}`), address)
const withDays = (address: string) => address.replace(/\{(-?\d)\}/g, (_, count: string) => nearDay(Number(count)))

const keyOf = ({ address, method, headers }: Question) => JSON.stringify([method, address, headers])
const kept = () => readJson<Record<string, Question[]>>(localText.get(storedKey)) ?? {}

/**
 * Asks what this page asked at its last opening, else the usual, while its scripts are still on their way. What is `seen` before
 * all else goes alone: among others its answer takes twice as long.
 */
export function askFirstQuestions(token: string, usual: Question[] = [], seen?: Question): void {
  const send = ({ address, method, headers }: Question) =>
    fetch(address, {
      method,
      headers: [...headers, ...Object.entries(spokenLanguage()), ['authorization', `Bearer ${token}`]],
    }).catch(() => undefined)
  const known = kept()[pageOf(location)]
  const before = known?.map((question) => ({ ...question, address: withDays(question.address) })) ?? usual
  const others = before.filter((question) => !seen || keyOf(question) !== keyOf(seen))
  const alone = seen && send(seen)
  const first = others
    .slice(0, firstOnes)
    .map((question) => (alone ? alone.then(() => send(question)) : send(question)))
  const rest = others.slice(firstOnes).map((question) => Promise.all(first).then(() => send(question)))
  const promised = [...first, ...rest]
  const answers: EarlyAnswers = new Map(others.map((question, index) => [keyOf(question), promised[index]!]))
  if (alone) answers.set(keyOf(seen), alone)
  window.__zorvexEarlyAnswers = answers
  // Once the person does something, an answer may be older than what they changed.
  const forget = () => answers.clear()
  for (const act of ['pointerdown', 'keydown']) addEventListener(act, forget, { capture: true, once: true })
  setTimeout(forget, opening)
}

/** The answer that is on its way, for whoever only looks at a copy of it. */
export const earlyAnswer = (question: Question) => window.__zorvexEarlyAnswers?.get(keyOf(question))

const asked: Question[] = []
const openedPage = globalThis.location && pageOf(location)
const openedPath = globalThis.location?.pathname
let storing: ReturnType<typeof setTimeout> | undefined

function remember(question: Question): void {
  // The present moment in an address never comes again.
  if (asked.length === mostQuestions || /T\d\d(:|%3A)\d\d(:|%3A)\d\d\.\d*[1-9]/i.test(question.address)) return
  const next = { ...question, address: withoutDays(question.address) }
  // What is asked again, as after a change, is sent ahead once.
  if (asked.some((known) => keyOf(known) === keyOf(next))) return
  asked.push(next)
  storing ??= setTimeout(() => {
    storing = undefined
    const { [openedPage]: _before, ...others } = kept()
    const pages = Object.entries(others).slice(1 - mostPages)
    localText.set(storedKey, JSON.stringify(Object.fromEntries([...pages, [openedPage, asked]])))
  }, 1000)
}

/** Sends a request, or hands over the answer that has been on its way since the page began to open. */
export async function askOnce(
  address: string,
  { method = 'GET', headers: sent }: RequestInit,
  send: () => Promise<Response>,
): Promise<Response> {
  const isReading = /^(GET|HEAD)$/.test(method) && /\/(rest|functions)\/v1\//.test(address)
  // A list may write its view into its address while it opens. Programs without a page ask, too.
  const isOpening = openedPath !== undefined && performance.now() <= opening && location.pathname === openedPath
  if (!isReading || !isOpening) return send()
  const question = questionOf(address, method, sent)
  remember(question)
  const early = globalThis.window?.__zorvexEarlyAnswers
  const promised = early?.get(keyOf(question))
  // It can be read only once.
  early?.delete(keyOf(question))
  const answer = await promised
  return answer?.ok ? answer : send()
}
