import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { freeSlotsQuery } from '~/modules/calendar/services/guestsData'
import { type EventFormValues, moveForm } from './eventForm'

export const halfHour = 30 * 60_000
const twoWeeks = 14 * 86_400_000

/** The next half hour that is still to come once the form is filled in. */
export const soonest = (): number => Math.ceil((Date.now() + 5 * 60_000) / halfHour) * halfHour

type Form = { values: EventFormValues; change: (changes: Partial<EventFormValues>) => void }

/** Puts a new meeting at the next half hour in which all of them are free, unless somebody has chosen a time by then. */
export function useFirstFreeTime({ values, change }: Form, people: string[] | undefined): Form {
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const [search] = useState(() => {
    const from = soonest()
    return { from: new Date(from).toISOString(), to: new Date(from + twoWeeks).toISOString(), minutes: 30 }
  })
  const [isChosen, setChosen] = useState(people === undefined)
  const { data: slots } = useQuery(freeSlotsQuery(workspaceId, people ? [userId, ...people] : [], search))
  const [first] = isChosen ? [] : (slots ?? [])
  const moved = first && moveForm(values, { start: new Date(first.start), end: new Date(first.end) })
  return {
    values: { ...values, ...moved },
    change: (changes) => {
      if (moved || 'date' in changes || 'startTime' in changes || 'endTime' in changes) setChosen(true)
      change({ ...moved, ...changes })
    },
  }
}
