export type MeetingProvider = {
  name: string
  /** Whether a note-taker can join from outside. */
  recordable: boolean
  tone: 'green' | 'blue' | 'purple' | 'teal' | 'pink' | 'neutral' | 'amber'
}

const providers: [parts: string[], provider: MeetingProvider][] = [
  [['meet.google.com'], { name: 'Google Meet', recordable: true, tone: 'green' }],
  [['zoom.us', 'zoom.com'], { name: 'Zoom', recordable: true, tone: 'blue' }],
  [['teams.microsoft.com', 'teams.live.com'], { name: 'Teams', recordable: true, tone: 'purple' }],
  [['webex.com'], { name: 'Webex', recordable: true, tone: 'teal' }],
  [['whereby.com'], { name: 'Whereby', recordable: true, tone: 'pink' }],
]
const own: MeetingProvider = { name: 'Zorvex', recordable: false, tone: 'amber' }
const other: MeetingProvider = { name: 'Online', recordable: true, tone: 'neutral' }

/** The service behind the link of a meeting; null without a link. `ownHosts` are those of this copy. */
export function detectMeetingProvider(
  link: string | null | undefined,
  ownHosts: string[] = [],
): MeetingProvider | null {
  const text = link?.trim().toLowerCase()
  if (!text) return null
  const has = (parts: string[]) => parts.some((part) => part && text.includes(part))
  const found = providers.find(([parts]) => has(parts))
  return found?.[1] ?? (has(['/chat/meet/', '/chat/huddle/', ...ownHosts]) ? own : other)
}
