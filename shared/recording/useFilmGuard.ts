import { useEffect } from 'react'
import { registerSaver } from '~/packages/core/boot/openWork'

/** Asks before the window closes over a film that lies nowhere else, and keeps the page from loading anew by itself. */
export function useFilmGuard(isAtRisk: boolean): void {
  useEffect(() => {
    if (!isAtRisk) return
    const ask = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', ask)
    const forgetSaver = registerSaver(() => Promise.reject(new Error('A film is not saved yet')))
    return () => {
      window.removeEventListener('beforeunload', ask)
      forgetSaver()
    }
  }, [isAtRisk])
}
