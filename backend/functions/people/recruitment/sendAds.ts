import { openPublic } from '~/backend/functions/core/fetching/openPublic'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

type Board = { name: string; webhook_url: string }
type Post = (address: string, body: object) => Promise<boolean>

/** Sends a text to an address of another service, and answers whether it was taken. */
export const postPublic: Post = async (address, body) => {
  const answer = await openPublic(new URL(address), {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: Buffer.from(JSON.stringify(body)),
  }).catch((error: unknown) => {
    if (error instanceof FunctionProblem) throw error
    throw new FunctionProblem(502, 'The other site cannot be reached')
  })
  answer.resume()
  const { statusCode = 500 } = answer
  return statusCode >= 200 && statusCode < 300
}

type Outcome = { sent: number; failed: number; failedBoards: string[] }

/** Every ad to every board. One that cannot be reached gets no further ones. */
export async function sendAds(boards: Board[], ads: object[], post: Post): Promise<Outcome> {
  const toBoard = async ({ name, webhook_url }: Board) => {
    let sent = 0
    for (const ad of ads) {
      try {
        // oxlint-disable-next-line no-await-in-loop -- a board takes one after the other
        if (await post(webhook_url, { board: name, ...ad })) sent++
      } catch {
        break
      }
    }
    return sent
  }
  const counts = await Promise.all(boards.map(toBoard))
  const sent = counts.reduce((sum, count) => sum + count, 0)
  const failedBoards = boards.filter((_, index) => counts[index] !== ads.length).map(({ name }) => name)
  return { sent, failed: boards.length * ads.length - sent, failedBoards }
}
