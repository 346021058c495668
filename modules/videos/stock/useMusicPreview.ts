/*
 * Keeps one Audio element for the life of the component and swaps its source, so two pieces can't
 * sound together. Toggling marks a piece as loading before its address is known; the element's own
 * events then clear that mark or the whole state.
 */
import { useEffect, useState } from 'react'

type Playing = { id: string; isLoading: boolean }

/** Plays one piece at a time, to hear it before it is chosen. */
export function useMusicPreview() {
  const [sound] = useState(() => new Audio())
  const [playing, setPlaying] = useState<Playing>()
  useEffect(() => {
    // The state may already be undefined if a stop came first, and then it stays so.
    const ready = () => setPlaying((now) => now && { ...now, isLoading: false })
    const stop = () => setPlaying(undefined)
    sound.addEventListener('playing', ready)
    sound.addEventListener('ended', stop)
    sound.addEventListener('error', stop)
    return () => {
      sound.pause()
      sound.removeEventListener('playing', ready)
      sound.removeEventListener('ended', stop)
      sound.removeEventListener('error', stop)
    }
  }, [sound])
  const stop = () => {
    sound.pause()
    setPlaying(undefined)
  }
  return {
    playing,
    stop,
    toggle(id: string, findAddress: () => Promise<string | undefined>): void {
      if (playing?.id === id) return stop()
      sound.pause()
      setPlaying({ id, isLoading: true })
      void findAddress().then(async (address) => {
        if (!address) return stop()
        sound.src = address
        await sound.play().catch(stop)
        return undefined
      })
      return undefined
    },
  }
}
