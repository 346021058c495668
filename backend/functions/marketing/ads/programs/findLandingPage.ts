import { openPublic } from '~/backend/functions/core/fetching/openPublic'
import { haldenHost, haldenPage } from '~/backend/sample/knowledge/haldenSite/haldenPage'

export type LandingPage = {
  reachable: boolean
  /** Nobody finds it, while others that are not reachable may only be closed to this server. */
  is_missing?: boolean
  final_url?: string
  status_code?: number
  error?: string
}

const mostRedirects = 5
const headers = { accept: 'text/html, */*;q=0.5', 'user-agent': 'Zorvex' }

/** Follows an address to the page that people see in the end. Each one on the way has to be public; nothing of them is read. */
export async function findLandingPage(address: string, isAllowed?: (ip: string) => boolean): Promise<LandingPage> {
  let url = URL.parse(address)
  for (let step = 0; url && step <= mostRedirects; step++) {
    if (url.hostname === haldenHost) {
      const status_code = haldenPage(url.pathname) ? 200 : 404
      return { reachable: status_code === 200, final_url: url.href, status_code }
    }
    // oxlint-disable-next-line no-await-in-loop -- each page names the next one
    const answer = await openPublic(url, { headers }, isAllowed)
    answer.destroy()
    const { statusCode: status_code = 0, headers: said } = answer
    const isMoved = status_code >= 300 && status_code < 400 && said.location !== undefined
    const is_missing = status_code === 404 || status_code === 410 || undefined
    if (!isMoved)
      return { reachable: status_code >= 200 && status_code < 300, is_missing, final_url: url.href, status_code }
    url = URL.parse(said.location ?? '', url)
  }
  return { reachable: false, error: url ? 'The page leads in a circle' : 'The page leads to no address' }
}
