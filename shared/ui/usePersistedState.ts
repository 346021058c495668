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
  const [value, setValue] = useState<Value>(() => read(localText.get(key), otherwise))
  useEffect(() => {
    const follow = ({ storageArea, key: changed, newValue }: StorageEvent) => {
      if (storageArea === localStorage && changed === key) setValue(read(newValue, otherwise))
    }
    window.addEventListener('storage', follow)
    return () => window.removeEventListener('storage', follow)
  }, [key, otherwise])
  const change = (next: Value | ((now: Value) => Value)) => {
    const chosen = next instanceof Function ? next(read(localText.get(key), value)) : next
    localText.set(key, JSON.stringify(chosen))
    setValue(chosen)
  }
  const reset = () => {
    localText.remove(key)
    setValue(otherwise)
  }
  return [value, change, reset] as const
}
