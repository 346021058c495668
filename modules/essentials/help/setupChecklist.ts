/*
 * Reads the loosely typed JSON of a membership into a state in which each field is present and has
 * its type, so that its users need no checks of their own.
 */
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** How a member keeps the checklist. Which steps are done stands in the data themselves. */
export type SetupChecklistState = {
  completed_steps: string[]
  dismissed: boolean
  collapsed: boolean
  completed_at: string | null
  last_step_at: string | null
  business_score_dismissed_at: string | null
  /**
   * Null when no list is stored, which differs from an empty list; `completed_steps` makes no such
   * difference.
   */
  business_score_dismissed_remaining_steps: string[] | null
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : null)
/**
 * Drops single items that are not strings: `['a', 1]` becomes `['a']`. Anything but an array gives
 * null.
 */
const textsOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((item): item is string => typeof item === 'string') : null

export function normalizeSetupChecklistState(stored: Json | undefined): SetupChecklistState {
  const state = jsonObject(stored ?? null)
  return {
    completed_steps: textsOf(state.completed_steps) ?? [],
    dismissed: state.dismissed === true,
    collapsed: state.collapsed === true,
    completed_at: textOf(state.completed_at),
    last_step_at: textOf(state.last_step_at),
    business_score_dismissed_at: textOf(state.business_score_dismissed_at),
    business_score_dismissed_remaining_steps: textsOf(state.business_score_dismissed_remaining_steps),
  }
}
