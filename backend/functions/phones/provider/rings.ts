export type Whom = { user: string } | { number: string }

/** Where a call rings, from which of its seconds on and until when. Whoever takes what nobody else did is not asked first. */
export type Ring = Whom & { from: number; until: number; isForwarded?: boolean }

export type RingGroup = {
  strategy: string
  ring_seconds: number
  fallback_mode: string
  fallback_forward_to: string | null
}

/** How long the number rings to which a call goes that nobody in the group has taken. */
const forwardedFor = 25

export const ringsUntil = (rings: Ring[]): number => Math.max(0, ...rings.map(({ until }) => until))

/** All at once or one after another, and then the number that takes what is left. */
export function planRings(group: RingGroup, members: Whom[]): Ring[] {
  const rings: Ring[] = members.map((member, place) => {
    const from = group.strategy === 'order' ? place * group.ring_seconds : 0
    return { ...member, from, until: from + group.ring_seconds }
  })
  const from = ringsUntil(rings)
  if (group.fallback_mode === 'forward' && group.fallback_forward_to)
    rings.push({ number: group.fallback_forward_to, from, until: from + forwardedFor, isForwarded: true })
  return rings
}

export const ringsAt = (rings: Ring[], second: number): Ring[] =>
  rings.filter(({ from, until }) => from <= second && second < until)

/** Whether a call rings there for somebody. */
export const isFor = (ring: Ring, whom: Whom) =>
  'user' in whom ? 'user' in ring && ring.user === whom.user : 'number' in ring && ring.number === whom.number

/** Somebody does not take the call: where it rings nowhere else, the next ones begin at once. Undefined where there are none. */
export function withoutRing(rings: Ring[], whom: Whom, second: number): Ring[] | undefined {
  const left = rings.filter((ring) => !isFor(ring, whom))
  const toCome = left.filter(({ until }) => until > second)
  if (toCome.length === 0) return undefined
  const wait = Math.max(0, Math.min(...toCome.map(({ from }) => from)) - second)
  return left.map((ring) =>
    ring.until > second ? { ...ring, from: ring.from - wait, until: ring.until - wait } : ring,
  )
}
