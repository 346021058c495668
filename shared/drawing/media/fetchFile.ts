import { backendAddress, functionsAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'

async function fetchByServer(url: URL): Promise<Response> {
  const { currentAccessToken } = await import('~/packages/db/backendClient')
  const headers = edgeFunctionHeaders(await currentAccessToken())
  return fetch(`${functionsAddress}/image-proxy?url=${encodeURIComponent(url.href)}`, { headers })
}

/** The file at an address. Pictures that another site shows but lets no page read come through the server. */
export async function fetchFile(address: string | URL): Promise<Response> {
  const url = new URL(address, document.baseURI)
  const isOutside =
    /^https?:$/.test(url.protocol) && ![location.origin, new URL(backendAddress).origin].includes(url.origin)
  const answer = await fetch(url).catch((error: unknown) => {
    if (!isOutside) throw error
    return fetchByServer(url)
  })
  if (!answer.ok) throw new Error(`${url.href.slice(0, 200)} answered ${answer.status}`)
  return answer
}
