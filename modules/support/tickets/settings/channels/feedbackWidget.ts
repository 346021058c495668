import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText, type JsonObject } from '~/packages/db/jsonObject'
import { captures, type FeedbackCapture } from '~/shared/feedback/feedbackConfig'
import { feedbackTypes } from '~/shared/feedback/supportRequest'

/** The feedback form as it is being shaped. */
export type WidgetConfig = {
  capture: FeedbackCapture
  feedbackTypes: string[]
  requireSubject: boolean
  requireDescription: boolean
  title: string
  primaryColor: string
}

const allTypes = Object.keys(feedbackTypes)

export function normalizeWidgetConfig(stored: Json | null): WidgetConfig {
  const own = jsonObject(stored)
  const capture = jsonObject(own.capture ?? null)
  const theme = jsonObject(own.theme ?? null)
  const types = Array.isArray(own.feedbackTypes) ? own.feedbackTypes : []
  return {
    capture: Object.fromEntries(captures.map((name) => [name, capture[name] ?? true])) as FeedbackCapture,
    feedbackTypes: types.length > 0 ? allTypes.filter((type) => types.includes(type)) : allTypes,
    requireSubject: own.requireSubject !== false,
    requireDescription: own.requireDescription === true,
    title: jsonText(theme.title),
    primaryColor: jsonText(theme.primaryColor),
  }
}

/** Only what differs from the form that everybody has. */
export function serializeWidgetConfig(config: WidgetConfig): JsonObject {
  const off = captures.filter((name) => config.capture[name] !== true)
  const theme = Object.entries({ title: config.title.trim(), primaryColor: config.primaryColor.trim() }).filter(
    ([, value]) => value,
  )
  return {
    ...(off.length > 0 && { capture: Object.fromEntries(off.map((name) => [name, false])) }),
    ...(config.feedbackTypes.length < allTypes.length && { feedbackTypes: config.feedbackTypes }),
    ...(!config.requireSubject && { requireSubject: false }),
    ...(config.requireDescription && { requireDescription: true }),
    ...(theme.length > 0 && { theme: Object.fromEntries(theme) }),
  }
}
