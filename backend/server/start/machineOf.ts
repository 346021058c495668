const plain = (address: string) => address.trim().replace(/^::ffff:/, '')

/** The machine that a request came from. Anybody can claim to pass it on for others: only the word of known proxies counts. */
export function machineOf(address: string, forwardedFor: string | null, proxies: string[]): string {
  const way = [...(forwardedFor?.split(',') ?? []), address].map(plain)
  return way.findLast((machine) => !proxies.includes(machine)) ?? plain(address)
}
