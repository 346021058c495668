import { errorMessageOf } from '~/packages/db/backendError'

/** Whether a request never got an answer, in the words of the various browsers. */
export function isNetworkFailure(error: unknown): boolean {
  const message = errorMessageOf(error, '')
  return /failed to fetch|network ?error|upload timed out|network request failed|fetch failed|load failed|failed to send a request/i.test(
    message,
  )
}
