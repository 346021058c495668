import { localText, readJson } from '~/packages/db/textStore'

const resumeKey = 'zorvex:resume'
/** Later than this the person has moved on. */
const resumeWindow = 4 * 3_600_000
/** A page that leads back to the start would otherwise be resumed for ever. */
const mostCalls = 3
const startPaths = ['/', '/home']

type Resume = { path: string; ts: number }

/** Nothing but a page of this application. */
const isInternal = (path: unknown) => typeof path === 'string' && /^\/(?![/\\])/.test(path) && !path.startsWith('/auth')

/** A phone ends an application that it has put aside, and opens it at its start again. */
export function keepResumePath(path: string, now = Date.now()): void {
  localText.set(resumeKey, JSON.stringify({ path, ts: now } satisfies Resume))
}

let isSettled = false
let calls = 0

/** The page to go on with, asked for on a start page; undefined once the person has gone elsewhere. */
export function resolveResumePath(location: string, now = Date.now()): string | undefined {
  const stored = localText.get(resumeKey)
  if (isSettled || !stored) return undefined
  const settle = () => {
    isSettled = true
    return undefined
  }
  const { path, ts } = readJson<Resume>(stored) ?? {}
  if (!path || !isInternal(path) || !ts || now - ts > resumeWindow) {
    localText.remove(resumeKey)
    return settle()
  }
  const [here = ''] = location.split('?')
  // Somebody who is sent to a sign-in begins anew.
  if (here.startsWith('/auth')) return settle()
  if (!startPaths.includes(here)) return undefined
  calls += 1
  if (calls <= mostCalls) return path
  localText.remove(resumeKey)
  return settle()
}
