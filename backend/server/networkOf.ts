/**
 * What limits count as one machine: an IPv4 address, or the first 64 bits of an IPv6 address, since everybody gets so many of
 * these that each request could come from another one.
 */
export function networkOf(address: string): string {
  if (!address.includes(':')) return address
  const [start = '', end] = address.toLowerCase().split('::')
  const groups = start.split(':').filter(Boolean)
  const last = end?.split(':').filter(Boolean) ?? []
  const whole =
    end === undefined ? groups : [...groups, ...Array(Math.max(0, 8 - groups.length - last.length)).fill('0'), ...last]
  return `${whole
    .slice(0, 4)
    .map((group) => group.replace(/^0+(?=.)/, ''))
    .join(':')}::`
}
