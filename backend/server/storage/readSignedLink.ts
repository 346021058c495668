import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { answerStorage } from './answerStorage'

const largest = 50_000_000

/** The file behind a signed link to our own storage. The address itself is never opened, so it can lead nowhere else. */
export async function readSignedLink(
  address: string,
  { from, backend }: FunctionCall,
): Promise<Uint8Array<ArrayBuffer>> {
  const url = URL.parse(address)
  if (!url?.pathname.startsWith('/storage/v1/object/sign/'))
    throw new FunctionProblem(400, 'This is not a link to a file')
  const answer = await answerStorage({ request: new Request(url), url, from }, backend)
  if (!answer.ok) throw new FunctionProblem(400, 'The link is not valid or has expired')
  if (Number(answer.headers.get('content-length')) > largest) throw new FunctionProblem(413, 'The file is too large')
  return new Uint8Array(await answer.arrayBuffer())
}
