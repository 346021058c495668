import { useEffect, useRef } from 'react'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'

/** For an element that stands at the playhead: it is moved without React. */
export function useAtPlayhead<Kind extends HTMLElement>(perSecond: number) {
  const { player } = useFilmEditor()
  const element = useRef<Kind>(null)
  useEffect(() => {
    const follow = () => {
      if (element.current) element.current.style.transform = `translateX(${(player.time.get() * perSecond) / 1000}px)`
    }
    follow()
    return player.time.subscribe(follow)
  }, [player, perSecond])
  return element
}
