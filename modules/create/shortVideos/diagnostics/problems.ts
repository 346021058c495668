import { errorMessageOf } from '~/packages/db/backendError'
import { localText, readJson } from '~/packages/db/textStore'

export type Problem = { at: string; what: string; words: string }

const key = 'zorvex:short-video-problems'
const most = 20

export const readProblems = (): Problem[] => readJson<Problem[]>(localText.get(key)) ?? []

/** Keeps in this browser what went wrong with the coach, for whoever looks into it. */
export function noteProblem(what: string, error: unknown): void {
  const problem = { at: new Date().toISOString(), what, words: errorMessageOf(error, 'Unknown').slice(0, 300) }
  localText.set(key, JSON.stringify([problem, ...readProblems()].slice(0, most)))
}
