import { answerTo, follow, listenForLosses, openSession, type Place, type Session, sessions } from './mediaSessions'
import type { SessionDescription } from './mediaAnswer'

/** Who watches a webinar, by its meeting: they only receive. */
const stages = new Map<string, Set<string>>()
const most = 500

const publishedBy = (presenters: string[], kind: string) =>
  presenters.flatMap((id) =>
    [...(sessions.get(id)?.published ?? [])].flatMap(([name, source]) => (name.endsWith(`:${kind}`) ? [source] : [])),
  )

/** A shared screen, else the camera of the first one who presents; and the voices for which there is a place. */
function arrange({ places }: Session, presenters: string[]): void {
  const pictures = [...publishedBy(presenters, 'screen'), ...publishedBy(presenters, 'video')]
  const voices = publishedBy(presenters, 'audio')
  for (const place of places) {
    const source = place.out.kind === 'video' ? pictures.shift() : voices.shift()
    if (place.source === source) continue
    place.end()
    if (source?.receiver.track) follow(place, source)
  }
}

/** Shows everybody who watches what the presenters send now. */
export function showOnStage(stage: string, presenters: string[]): void {
  for (const id of stages.get(stage) ?? []) {
    const session = sessions.get(id)
    if (session) arrange(session, presenters)
    else stages.get(stage)?.delete(id)
  }
}

/** Answers the offer of somebody who wants to watch. */
export async function watchStage(
  stage: string,
  presenters: string[],
  offer: SessionDescription,
): Promise<{ sessionDescription?: SessionDescription }> {
  showOnStage(stage, presenters)
  const watching = stages.get(stage) ?? new Set()
  if (watching.size >= most) return {}
  const id = openSession()
  const session = sessions.get(id)!
  await session.connection.setRemoteDescription(offer)
  for (const out of session.connection.getTransceivers()) {
    out.setDirection('sendonly')
    const place: Place = { out, end: () => undefined }
    listenForLosses(place)
    session.places.push(place)
  }
  arrange(session, presenters)
  stages.set(stage, watching.add(id))
  return { sessionDescription: await answerTo(session) }
}
