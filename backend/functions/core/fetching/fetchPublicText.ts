import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { westernLetters } from '~/packages/core/files/westernLetters'
import { followPublic } from './fetchPublicFile'
import { readStart } from './readStart'

const longest = 30_000

export type PublicText = {
  text: string
  type: string
  /** Where it stood after all redirects. */
  url: string
}

/** A text of another site, up to so many bytes, in the letters in which its page or the server says that it is written. */
export async function fetchPublicText(
  address: string,
  mostBytes: number,
  ...isAllowed: [isAllowed?: (ip: string) => boolean]
): Promise<PublicText> {
  const { answer, url } = await followPublic(address, ...isAllowed)
  const said = /charset=["']?([\w-]+)/i.exec(answer.headers['content-type'] ?? '')?.[1]
  // Some send a letter now and then, and never end.
  const patience = setTimeout(() => answer.destroy(new FunctionProblem(504, 'The other site takes too long')), longest)
  const { bytes, type } = await readStart(answer, mostBytes).finally(() => clearTimeout(patience))
  const written = said ?? /<meta[^<>]{0,200}charset=["']?([\w-]+)/i.exec(bytes.toString('latin1', 0, 2048))?.[1]
  return { text: westernLetters(decoderFor(written).decode(bytes)), type, url: url.href }
}

function decoderFor(name = 'utf-8'): TextDecoder {
  try {
    return new TextDecoder(name)
  } catch {
    return new TextDecoder()
  }
}
