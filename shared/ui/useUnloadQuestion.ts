import { useEffect, useEffectEvent } from 'react'

/** Has the browser ask before a reload, or the end of its tab, takes along what somebody has filled in. */
export function useUnloadQuestion(isOn: boolean, isFilled = () => true): void {
  const ask = useEffectEvent((event: BeforeUnloadEvent) => isFilled() && event.preventDefault())
  useEffect(() => {
    if (!isOn) return undefined
    const listen = (event: BeforeUnloadEvent) => ask(event)
    window.addEventListener('beforeunload', listen)
    return () => window.removeEventListener('beforeunload', listen)
  }, [isOn])
}
