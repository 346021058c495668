import { useCallback, useMemo, useSyncExternalStore } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText, readJson } from '~/packages/db/textStore'
import type { Tone } from '~/shared/ui/tones'

/** The calendars that everybody has, besides those of colleagues. */
export const calendars = ['own', 'operations', 'customers', 'birthdays', 'deadlines'] as const
export type CalendarName = (typeof calendars)[number]

export const calendarTones: Record<CalendarName, Tone> = {
  own: 'blue',
  operations: 'teal',
  customers: 'green',
  birthdays: 'pink',
  deadlines: 'orange',
}

const peopleTones: Tone[] = ['amber', 'purple', 'red', 'neutral', 'orange', 'teal', 'green', 'pink']

type Shown = { hidden: CalendarName[]; people: { id: string; isShown: boolean }[] }
const usual: Shown = { hidden: [], people: [] }

const change = new EventTarget()
const listen = (onChange: () => void) => {
  change.addEventListener('change', onChange)
  window.addEventListener('storage', onChange)
  return () => {
    change.removeEventListener('change', onChange)
    window.removeEventListener('storage', onChange)
  }
}

/** Which calendars lie over each other, as this browser keeps it. */
export function useShownCalendars() {
  const key = `zorvex:calendar:${useWorkspaceId()}`
  const text = useSyncExternalStore(
    listen,
    useCallback(() => localText.get(key), [key]),
  )
  const shown = useMemo(() => readJson<Shown>(text) ?? usual, [text])
  const keep = (next: Shown) => {
    localText.set(key, JSON.stringify(next))
    change.dispatchEvent(new Event('change'))
  }
  return useMemo(
    () => ({
      isShown: (name: CalendarName) => !shown.hidden.includes(name),
      show: (name: CalendarName, isShown: boolean) =>
        keep({ ...shown, hidden: [...shown.hidden.filter((one) => one !== name), ...(isShown ? [] : [name])] }),
      people: shown.people.map((person, place) => ({
        ...person,
        tone: peopleTones[place % peopleTones.length] ?? 'neutral',
      })),
      showPerson: (id: string, isShown: boolean) => {
        const isKnown = shown.people.some((person) => person.id === id)
        const people = isKnown ? shown.people : [...shown.people, { id, isShown }]
        keep({ ...shown, people: people.map((person) => (person.id === id ? { id, isShown } : person)) })
      },
      removePerson: (id: string) => keep({ ...shown, people: shown.people.filter((person) => person.id !== id) }),
    }),
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- `keep` changes only with these
    [shown, key],
  )
}
