import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** Why something could not be read at another wiki, in words for people. */
export function unreadable(service: string, { status }: Pick<Response, 'status'>): FunctionProblem {
  const isClosed = status === 403 || status === 404
  const words = isClosed ? `${service} does not let you read this page` : `${service} could not show this page`
  return new FunctionProblem(isClosed ? 404 : 502, words)
}
