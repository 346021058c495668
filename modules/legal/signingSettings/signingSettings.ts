import { usualSigningMail, type SigningMailKey } from '~/packages/core/signing/signingMail'
import type { JsonObject } from '~/packages/db/jsonObject'

/** How signing looks in a workspace, and what it says. All of it are keys of the workspace's settings. */
export type SigningSettings = Record<SigningMailKey, string> & {
  branding_logo_url: string
  branding_primary_color: string
  branding_company_name: string
  envelope_email_reply_to: string
  default_reminder_days: number[]
  signing_page_welcome_message: string
  signing_page_completion_message: string
  signing_page_show_logo: boolean
  signing_page_show_branding: boolean
  signing_page_background_color: string
  signing_page_background_image: string
  signing_page_legal_disclaimer: string
}

const page = {
  signing_page_welcome_message: '',
  signing_page_completion_message: '',
  signing_page_show_logo: true,
  signing_page_show_branding: true,
  signing_page_background_color: '',
  signing_page_background_image: '',
  // Empty says the usual sentence in the language of each reader.
  signing_page_legal_disclaimer: '',
}

export const usualSettings: SigningSettings = {
  ...usualSigningMail,
  ...page,
  branding_logo_url: '',
  branding_primary_color: '',
  branding_company_name: '',
  envelope_email_reply_to: '',
  default_reminder_days: [3, 7, 14],
}

/** What holds now: what was stored, else what is usual. */
export function readSigningSettings(stored: JsonObject): SigningSettings {
  const known = Object.entries(usualSettings).flatMap(([key, usual]) => {
    const value = stored[key]
    const isKnown = Array.isArray(usual) ? Array.isArray(value) : typeof value === typeof usual && value !== ''
    return isKnown ? [[key, value]] : []
  })
  return { ...usualSettings, ...Object.fromEntries(known) }
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Only what differs from what is stored, so that others keep what they change meanwhile. What is usual is not stored. */
export function settingsPatch(stored: SigningSettings, changed: Partial<SigningSettings>): JsonObject {
  const entries = Object.entries(changed).flatMap(([key, value]) => {
    const name = key as keyof SigningSettings
    if (isSame(value, stored[name])) return []
    const isUsual = isSame(value, usualSettings[name]) || (typeof value === 'string' && value.trim() === '')
    return [[key, isUsual ? null : value]]
  })
  return Object.fromEntries(entries)
}

export type DayProblem = 'range' | 'double'

/** The days with one more, in their order; or why it is none. */
export function withReminderDay(days: number[], typed: string): number[] | DayProblem {
  const day = /^\s*\d+\s*$/.test(typed) ? Number.parseInt(typed, 10) : Number.NaN
  if (!(day >= 1 && day <= 90)) return 'range'
  return days.includes(day) ? 'double' : [...days, day].toSorted((one, other) => one - other)
}

export type ResetScope = 'all' | 'emails' | 'signing'

/** What a reset puts in place. The address for answers is nobody's template, so resetting mails leaves it alone. */
export const usualOf: Record<ResetScope, Partial<SigningSettings>> = {
  all: usualSettings,
  emails: usualSigningMail,
  signing: page,
}
