import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

export type EventFlow = 'business' | 'personal'

export const eventFeatures = [
  'polls',
  'qa',
  'recording',
  'photo_booth',
  'photo_battles',
  'guestbook',
  'leaderboard',
] as const
export type EventFeature = (typeof eventFeatures)[number]
export type EventFeatures = Partial<Record<EventFeature, boolean>>

const ofBusiness = new Set<EventFeature>(['polls', 'qa', 'recording'])

/** What is on from the start. */
export const featuresOf = (flow: EventFlow): Record<EventFeature, boolean> =>
  Object.fromEntries(
    eventFeatures.map((feature) => [feature, ofBusiness.has(feature) === (flow === 'business')]),
  ) as Record<EventFeature, boolean>

export const eventGoals = [
  'collect_media',
  'live_wall',
  'capture_guests',
  'live_polls',
  'testimonials',
  'social_posts',
  'follow_up',
  'public_gallery',
  'sell_promote',
] as const
export type EventGoal = (typeof eventGoals)[number]

export type EventSettings = {
  goals?: EventGoal[]
  location?: string | null
  /** By whose clock its hour was chosen: that of the place, if it has one. */
  timezone?: string | null
  cover_image_url?: string | null
  hashtag?: string | null
  owner?: string | null
  /** Whoever has the link, also search engines, or the team alone. */
  visibility?: 'link' | 'public' | 'team'
  guest_upload?: 'photos_and_clips' | 'photos' | 'none'
  /** Whether photos and words wait until the host has looked at them. */
  moderation_mode?: 'none' | 'first'
  /** What "Sell or promote something" shows to guests. */
  link?: string | null
  link_label?: string | null
}

export type SlideshowConfig = { seconds?: number; order?: 'newest' | 'oldest' | 'shuffled' }

export const hasGoal = ({ goals }: EventSettings, goal: EventGoal): boolean => goals?.includes(goal) ?? false

export type EventWords = {
  id: string
  text: string
  author_name: string | null
  created_at: string
  is_answered: boolean
}

export type EventPoll = { id: string; text: string | null; options: string[]; votes: number[] }

/** An event as its guests see it, besides the photos. */
export type EventBoard = {
  id: string
  code: string
  name: string
  description: string | null
  flow: EventFlow
  status: 'live' | 'ended'
  event_date: string | null
  features: EventFeatures
  settings: EventSettings
  slideshow_config: SlideshowConfig
  photo_count: number
  guest_count: number
  leaders: { name: string; count: number }[]
  guestbook: EventWords[]
  questions: EventWords[]
  testimonials: EventWords[]
  poll: EventPoll | null
  pair: { id: string; votes: number[]; photos: { id: string; small_url: string; author_name: string | null }[] } | null
}

export type EventPhoto = {
  id: string
  kind: 'photo' | 'clip'
  url: string
  small_url: string | null
  width: number | null
  height: number | null
  caption: string | null
  author_name: string | null
  created_at: string
  /** Its guest alone sees it until the host has looked at it. */
  is_waiting: boolean
}

/** The answer to a guest who opens an event. `choices` are their votes, by poll or pair. */
export type OpenedEvent = {
  board: EventBoard
  workspace: WorkspaceSigns & { name: string }
  photos: EventPhoto[]
  choices: Record<string, number>
  /** The one that a link shows, where it is not among the newest. */
  linked?: EventPhoto
}

/** As many photos come at once. */
export const photosAtOnce = 60

export const codeLength = 6

/** What somebody types as a code: also small letters, and with blanks or lines between them. Undefined where it is none. */
export function typedCode(typed: string): string | undefined {
  const code = typed.toUpperCase().replace(/[\s-]/g, '')
  return /^[A-Z0-9]{6}$/.test(code) ? code : undefined
}

const signs = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789'

/** A code that nobody guesses from the one before. */
export function newEventCode(): string {
  // Bytes from here on would make the first signs likelier than the others.
  const fair = 256 - (256 % signs.length)
  let code = ''
  while (code.length < codeLength) {
    const [byte = 255] = crypto.getRandomValues(new Uint8Array(1))
    if (byte < fair) code += signs[byte % signs.length]
  }
  return code
}

/** The largest files that guests may add, in bytes, and how long a clip may be, in seconds. */
export const guestLimits = { photo: 15 * 1024 ** 2, clip: 60 * 1024 ** 2, clipSeconds: 30 }

/** What the bar offers, and all that the big screen shows: anybody could send other texts. */
export const reactionEmoji = ['❤️', '👏', '😍', '🎉', '🔥']
