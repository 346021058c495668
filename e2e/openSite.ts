/*
 * Serves a single HTML page from a local server until closed; the markup is made anew for each
 * request, so it can change between loads.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

/** Another site, with one page. */
export async function openSite(markup: () => string) {
  const server = createServer((_, answer) => {
    answer.setHeader('content-type', 'text/html').end(markup())
  })
  // Port 0 has the system choose a free one, so several can run side by side.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  const close = () => {
    server.close()
    // Connections still open would otherwise keep the server from ending.
    server.closeAllConnections()
  }
  return { address: `http://127.0.0.1:${port}`, close }
}
