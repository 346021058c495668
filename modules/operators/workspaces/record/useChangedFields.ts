import { useState } from 'react'

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** A form about what others may change meanwhile: it knows what was changed here, and no more than that is sent. */
export function useChangedFields<Values extends object>(before: Values) {
  const [changes, setChanges] = useState<Partial<Values>>({})
  const now: Values = { ...before, ...changes }
  return {
    now,
    changed: (name: keyof Values) => !isSame(before[name], now[name]),
    isChanged: !isSame(before, now),
    reset: () => setChanges({}),
    field: <Name extends keyof Values>(name: Name) => ({
      value: now[name],
      onChange: (value: Values[Name]) => setChanges((others) => ({ ...others, [name]: value })),
    }),
  }
}
