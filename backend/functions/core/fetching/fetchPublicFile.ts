import type { IncomingMessage } from 'node:http'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { isPublicAddress, openPublic } from './openPublic'

const mostRedirects = 5
const headers = { accept: 'image/*, video/*, audio/*, */*;q=0.5', 'user-agent': 'Zorvex' }
const urlOf = (address: string, base?: URL) => (URL.canParse(address, base) ? new URL(address, base) : undefined)

/**
 * Opens a file on another site, or the `range` of it that is wanted, and judges each address on the way there. Answers with the
 * last one.
 */
export async function followPublic(
  address: string,
  isAllowed = isPublicAddress,
  more: { range?: string } = {},
): Promise<{ answer: IncomingMessage; url: URL }> {
  let url = urlOf(address)
  for (let step = 0; url && step <= mostRedirects; step++) {
    const answer = await openPublic(url, { headers: { ...headers, ...more } }, isAllowed).catch((error: unknown) => {
      if (error instanceof FunctionProblem) throw error
      throw new FunctionProblem(502, 'The other site cannot be reached')
    })
    const { statusCode = 0, headers: found } = answer
    if (statusCode >= 200 && statusCode < 300) return { answer, url }
    answer.destroy()
    if (statusCode < 300 || statusCode >= 400 || !found.location) {
      throw new FunctionProblem(502, `The other site answered ${statusCode}`)
    }
    url = urlOf(found.location, url)
  }
  throw new FunctionProblem(400, url ? 'The other site leads in a circle' : 'This is not a valid address')
}

export const fetchPublicFile = async (...asked: Parameters<typeof followPublic>): Promise<IncomingMessage> =>
  (await followPublic(...asked)).answer

/** The same for files that services name, which tests stand in for. */
export function fetchOutsideFile(address: string): Promise<IncomingMessage> {
  const own = outsideAddress(address)
  return fetchPublicFile(own, own === address ? isPublicAddress : () => true)
}
