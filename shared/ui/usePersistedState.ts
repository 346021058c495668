import { useEffect, useState } from 'react'
import { localText } from '~/packages/db/textStore'

function read<Value>(text: string | null, otherwise: Value): Value {
  try {
    return text === null ? otherwise : JSON.parse(text)
  } catch {
    return otherwise
  }
}

/** State that this browser keeps until the person signs out, and that all its tabs share. `browserData.ts` names what stays longer. */
export function usePersistedState<Value>(key: string, otherwise: Value) {
  const readKept = () => ({ key, value: read<Value>(localText.get(key), otherwise) })
  const [held, setHeld] = useState(readKept)
  // On the way from one record to the next a field may stay: its text does not go along.
  const now = held.key === key ? held : readKept()
  if (now !== held) setHeld(now)
  const { value } = now
  /** An answer that comes late is about the record on which it was asked for. */
  const show = (next: Value) => setHeld((before) => (before.key === key ? { key, value: next } : before))
  useEffect(() => {
    const follow = ({ storageArea, key: changed, newValue }: StorageEvent) => {
      if (storageArea === localStorage && changed === key) setHeld({ key, value: read(newValue, otherwise) })
    }
    window.addEventListener('storage', follow)
    return () => window.removeEventListener('storage', follow)
  }, [key, otherwise])
  const change = (next: Value | ((now: Value) => Value)) => {
    const chosen = next instanceof Function ? next(read(localText.get(key), value)) : next
    localText.set(key, JSON.stringify(chosen))
    show(chosen)
  }
  const reset = () => {
    localText.remove(key)
    show(otherwise)
  }
  return [value, change, reset] as const
}
