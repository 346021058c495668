import { useEffect, useState } from 'react'
import { useFilmEditor } from './filmEditor'

const pause = 150

/** The playhead for fields and lists: while the film plays they may lag a little. */
export function useShownTime(): number {
  const { player } = useFilmEditor()
  const [time, setTime] = useState(player.time.get)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const show = () => {
      timer = undefined
      setTime(player.time.get())
    }
    const follow = () => {
      if (player.rate.get() === 0) show()
      else timer ??= setTimeout(show, pause)
    }
    const stops = [player.time.subscribe(follow), player.rate.subscribe(follow)]
    return () => {
      clearTimeout(timer)
      stops.forEach((stop) => stop())
    }
  }, [player])
  return time
}
