import { browserZone, dateToZonedWallTime, knownZone, zonedWallTimeToDate } from '~/packages/core/calendar/zonedTime'
import {
  type EventFeature,
  type EventFeatures,
  type EventFlow,
  type EventGoal,
  type EventSettings,
  featuresOf,
} from '~/packages/core/events/socialEvents'
import type { SocialEvent } from './events'
import type { NewEvent } from './eventsData'

/** What is filled in about an event, also later. */
export type EventValues = {
  name: string
  event_type: string
  description: string
  day: string | null
  time: string | null
  /** By whose clock. */
  timezone: string
  location: string
  cover_image_url: string
  hashtag: string
  owner: string
  link: string
  link_label: string
  goals: EventGoal[]
  visibility: NonNullable<EventSettings['visibility']>
  guest_upload: NonNullable<EventSettings['guest_upload']>
  moderation_mode: NonNullable<EventSettings['moderation_mode']>
}

/** Before anything is chosen all who have the link may look and add photos and clips. At work somebody looks at them first. */
export const emptyEvent = (flow?: EventFlow): EventValues => ({
  name: '',
  event_type: '',
  description: '',
  day: null,
  time: '12:00',
  timezone: browserZone(),
  location: '',
  cover_image_url: '',
  hashtag: '',
  owner: '',
  link: '',
  link_label: '',
  goals: [],
  visibility: 'link',
  guest_upload: 'photos_and_clips',
  moderation_mode: flow === 'business' ? 'first' : 'none',
})

export function valuesOfEvent({ name, event_type, description, event_date, flow, settings }: SocialEvent): EventValues {
  const timezone = knownZone(settings.timezone) ?? browserZone()
  const at = event_date ? dateToZonedWallTime(new Date(event_date), timezone) : undefined
  const stored = Object.fromEntries(
    Object.entries(settings).filter(([, value]) => value !== null && value !== undefined),
  )
  return {
    ...emptyEvent(flow),
    ...stored,
    name,
    event_type: event_type ?? '',
    description: description ?? '',
    timezone,
    day: at?.date ?? null,
    time: at?.time ?? '12:00',
  }
}

const written = (text: string) => text.trim() || null

const momentOf = ({ day, time, timezone }: EventValues) =>
  day ? zonedWallTimeToDate(day, time ?? '12:00', timezone).toISOString() : null

const settingsOf = (values: EventValues): EventSettings => {
  const { goals, location, cover_image_url, hashtag, owner, link, link_label, guest_upload, moderation_mode } = values
  return {
    goals,
    location: written(location),
    timezone: values.timezone,
    cover_image_url: written(cover_image_url),
    hashtag: written(hashtag),
    owner: written(owner),
    link: written(link),
    link_label: written(link_label),
    visibility: values.visibility,
    guest_upload,
    moderation_mode,
  }
}

/** The columns that both pages write. */
export const detailsOf = (values: EventValues) => ({
  name: values.name.trim(),
  event_type: written(values.event_type),
  description: written(values.description),
  event_date: momentOf(values),
  settings: settingsOf(values),
})

/** Parts of the page for guests without which a goal is not reached. */
const neededFor: Partial<Record<EventGoal, EventFeature>> = { live_polls: 'polls' }

export const featuresForGoals = (goals: EventGoal[]): EventFeatures =>
  Object.fromEntries(goals.flatMap((goal) => (neededFor[goal] ? [[neededFor[goal], true]] : [])))

/** A new event, with what its goals need. */
export const eventOf = (values: EventValues, flow: EventFlow): NewEvent => {
  return { ...detailsOf(values), flow, features: { ...featuresOf(flow), ...featuresForGoals(values.goals) } }
}

/** What a goal brings along in the form itself, once it is chosen. */
export function withGoal(values: EventValues, goal: EventGoal, isOn: boolean): Partial<EventValues> {
  const goals = isOn ? [...values.goals, goal] : values.goals.filter((one) => one !== goal)
  if (goal === 'public_gallery') return { goals, visibility: isOn ? 'public' : 'link' }
  if (goal === 'collect_media' && isOn && values.guest_upload === 'none')
    return { goals, guest_upload: 'photos_and_clips' }
  return { goals }
}
