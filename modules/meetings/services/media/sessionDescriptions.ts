/** Names the part of the description to which a packet belongs. Nothing works without it. */
const MID_EXT_URI = 'urn:ietf:params:rtp-hdrext:sdes:mid'
const extmapLine = /^a=extmap:(\d+)(\/[\w-]+)?\s+(\S+)(.*)$/
const mostIds = 14

/** Writes every line of a header extension with the id that `idOf` gives to it, and leaves out those without one. */
function withExtmapIds(sdp: string, idOf: (uri: string, id: number) => number | undefined): string {
  return sdp
    .replace(/\r\n/g, '\n')
    .split('\n')
    .flatMap((line) => {
      const [, id, direction = '', uri = '', rest = ''] = extmapLine.exec(line) ?? []
      if (!id) return [line]
      const given = idOf(uri, Number(id))
      return given === undefined ? [] : [`a=extmap:${given}${direction} ${uri}${rest}`]
    })
    .join('\n')
}

/** Gives each extension one id in the whole description: the unit and the browser number them differently. */
export function normalizeExtmapIdsGlobally(sdp: string): string {
  const ids = new Map<string, number | undefined>()
  withExtmapIds(sdp, (uri, id) => {
    if (ids.has(uri)) return id
    const taken = new Set(ids.values())
    const isFree = (one: number) => one >= 1 && one <= mostIds && !taken.has(one)
    const free = Array.from({ length: mostIds }, (_, index) => index + 1).find(isFree)
    ids.set(uri, isFree(id) ? id : free)
    return id
  })
  return withExtmapIds(sdp, (uri) => ids.get(uri))
}

export function stripExtmapKeepMid(sdp: string): string {
  let first: number | undefined
  return withExtmapIds(sdp, (uri, id) => (uri === MID_EXT_URI ? (first ??= id) : undefined))
}

const sectionsOf = (sdp: string) => sdp.replace(/\r\n/g, '\n').split(/^(?=m=)/m)

/** The answer with the ids of the offer, part by part. */
export function alignAnswerExtmapToOffer(offerSdp: string, answerSdp: string): string {
  const offered = sectionsOf(offerSdp)
  return sectionsOf(answerSdp)
    .map((section, index) => {
      const offer = offered[index]
      if (index === 0 || offer === undefined) return section
      const ids = new Map<string, number>()
      withExtmapIds(offer, (uri, id) => {
        ids.set(uri, id)
        return id
      })
      return withExtmapIds(section, (uri) => ids.get(uri))
    })
    .join('')
}

/** The browser refuses to number an extension differently than before. */
export const isExtmapReassignmentError = (error: unknown): boolean =>
  error instanceof Error && /extmap|extension|RTP header/i.test(error.message)

/**
 * An offer for the unit, with the codecs that it forwards. Browsers name a dozen more in the part of every track, which makes the
 * description of a large meeting too long to send.
 */
export function stripSdpForCloudflare(sdp: string): string {
  return sectionsOf(sdp).map(withForwardedCodecs).join('').replaceAll('\n', '\r\n')
}

function withForwardedCodecs(section: string): string {
  const codecs = new Map(
    [...section.matchAll(/^a=rtpmap:(\d+) ([\w-]+)\//gm)].map(([, id = '', name = '']) => [id, name]),
  )
  const kept = new Set([...codecs].flatMap(([id, name]) => (/^(opus|VP8)$/i.test(name) ? id : [])))
  const resent = section.matchAll(/^a=fmtp:(\d+) apt=(\d+)/gm)
  for (const [, id = '', original = ''] of resent) if (kept.has(original)) kept.add(id)
  if (kept.size === 0) return section
  return section
    .split('\n')
    .filter((line) => {
      const id = /^a=(?:rtpmap|fmtp|rtcp-fb):(\d+) /.exec(line)?.[1]
      return !id || kept.has(id)
    })
    .map((line) =>
      line.replace(
        /^(m=\w+ \d+ \S+)(.*)$/,
        (_, head: string, ids: string) =>
          `${head} ${ids
            .trim()
            .split(' ')
            .filter((id) => kept.has(id))
            .join(' ')}`,
      ),
    )
    .join('\n')
}
