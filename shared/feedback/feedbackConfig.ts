import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export const captures = [
  'screenshot',
  'screenRecording',
  'deviceInfo',
  'pageUrl',
  'locale',
  'timezone',
  'userAgent',
  'userAttachments',
] as const

/** What a report may carry along besides the words of the person. */
export type FeedbackCapture = Record<(typeof captures)[number], boolean>

export type FeedbackConfig = {
  appSlug: string
  capture: FeedbackCapture
  userContext?: { userId: string; email: string; fullName: string }
  feedbackTypes?: string[]
  requireSubject: boolean
  requireDescription: boolean
  theme?: Record<string, string>
  /** What the place where it is written adds to a report, such as the state of a call. */
  collectExtraMetadata?: () => Record<string, unknown>
}

type Reporter = { user_id: string; email: string; display_name: string }

const flag = (value: unknown) => (typeof value === 'boolean' ? value : undefined)

/** The form as the workspace wants it. What it says nothing of, or nothing readable, is as everywhere. */
export function feedbackConfigOf(stored: Json | null | undefined, person: Reporter | null): FeedbackConfig {
  const own = jsonObject(stored ?? null)
  const capture = jsonObject(own.capture ?? null)
  const types = Array.isArray(own.feedbackTypes)
    ? own.feedbackTypes.filter((type) => typeof type === 'string')
    : undefined
  const theme = Object.entries(jsonObject(own.theme ?? null)).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string',
  )
  return {
    appSlug: 'zorvex',
    capture: Object.fromEntries(captures.map((name) => [name, flag(capture[name]) ?? true])) as FeedbackCapture,
    userContext: person ? { userId: person.user_id, email: person.email, fullName: person.display_name } : undefined,
    feedbackTypes: types,
    requireSubject: flag(own.requireSubject) ?? true,
    requireDescription: flag(own.requireDescription) ?? false,
    theme: theme.length > 0 ? Object.fromEntries(theme) : undefined,
  }
}
