import { followPublic } from '~/backend/functions/core/fetching/fetchPublicFile'
import { readStart } from '~/backend/functions/core/fetching/readStart'
import { haldenHost, haldenPage } from '~/backend/sample/knowledge/haldenSite/haldenPage'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { type PageRead, readPage } from './readPage'
import { type MayRead, readRobots } from './robots'

const megabyte = 1_000_000
const longestPage = 30_000

/** A text of a site, as its page or the server says that it is written. The website of the sample stands nowhere else. */
async function fetchText(address: string): Promise<{ text: string; type: string; url: string }> {
  const url = new URL(address)
  if (url.hostname === haldenHost) {
    const text = haldenPage(url.pathname)
    if (text === undefined) throw new FunctionProblem(502, 'The other site answered 404')
    return { text, type: 'text/html', url: address }
  }
  const { answer, url: last } = await followPublic(address)
  const said = /charset=["']?([\w-]+)/i.exec(answer.headers['content-type'] ?? '')?.[1]
  // Some send a letter now and then, and never end.
  const patience = setTimeout(() => answer.destroy(new Error('It took too long')), longestPage)
  const { bytes, type } = await readStart(answer, 3 * megabyte).finally(() => clearTimeout(patience))
  const written = said ?? /<meta[^<>]{0,200}charset=["']?([\w-]+)/i.exec(bytes.toString('latin1', 0, 2048))?.[1]
  return { text: decoderFor(written).decode(bytes), type, url: last.href }
}

function decoderFor(name = 'utf-8'): TextDecoder {
  try {
    return new TextDecoder(name)
  } catch {
    return new TextDecoder()
  }
}

/** What the owner of a site lets us read. Where there are no rules, that is everything. */
export async function rulesOf(address: string): Promise<MayRead> {
  const rules = await fetchText(new URL('/robots.txt', address).href).catch(() => undefined)
  return readRobots(rules?.type.startsWith('text/') && rules.type !== 'text/html' ? rules.text : '')
}

/** A page of a site. Undefined for what is none. */
export async function readSitePage(address: string): Promise<(PageRead & { url: string }) | undefined> {
  const { text, type, url } = await fetchText(address)
  return /html/.test(type) ? { ...readPage(text, url), url } : undefined
}
