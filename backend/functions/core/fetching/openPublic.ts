import { lookup } from 'node:dns'
import { request as plainRequest, type IncomingMessage } from 'node:http'
import { request as secureRequest } from 'node:https'
import { BlockList, isIP, type LookupFunction } from 'node:net'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** Addresses that lead to this machine, its network or to nobody, which a stranger's link must not reach. */
const inner = new BlockList()
const innerNetworks: [network: string, prefix: number][] = [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['224.0.0.0', 3],
]
for (const [network, prefix] of innerNetworks) inner.addSubnet(network, prefix, 'ipv4')
// Of the newer addresses only these are in public use.
const outer = new BlockList()
outer.addSubnet('2000::', 3, 'ipv6')

export const isPublicAddress = (address: string): boolean =>
  isIP(address) === 4 ? !inner.check(address, 'ipv4') : isIP(address) === 6 && outer.check(address, 'ipv6')

const refused = () => new FunctionProblem(400, 'This address is not public')

/** Judges the address that is really connected to: a name may lead elsewhere a moment later. */
const publicLookup =
  (isAllowed: (address: string) => boolean): LookupFunction =>
  (name, options, answer) => {
    lookup(name, { ...options, all: true }, (error, addresses) => {
      if (error) return answer(error, '', 0)
      const [first] = addresses
      if (!first || !addresses.every(({ address }) => isAllowed(address))) return answer(refused(), '', 0)
      return options.all ? answer(null, addresses) : answer(null, first.address, first.family)
    })
  }

type Ask = { method?: string; headers: Record<string, string>; body?: Buffer }

/** Asks another site, and nothing within this machine's own network. */
export function openPublic(
  url: URL,
  { body, ...ask }: Ask,
  isAllowed: (address: string) => boolean = isPublicAddress,
): Promise<IncomingMessage> {
  const host = url.hostname.replace(/^\[|\]$/g, '')
  // A number in place of a name is never looked up.
  const isGood = /^https?:$/.test(url.protocol) && (isIP(host) === 0 || isAllowed(host))
  if (!isGood) throw refused()
  const send = url.protocol === 'https:' ? secureRequest : plainRequest
  return new Promise((resolve, reject) => {
    const request = send(url, { ...ask, lookup: publicLookup(isAllowed), timeout: 30_000 }, resolve)
    request.on('timeout', () => request.destroy(new FunctionProblem(504, 'The website does not answer')))
    request.on('error', reject)
    request.end(body)
  })
}
