import { useEffect, useEffectEvent } from 'react'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'

let sendAway: (() => void) | undefined

/** Takes the place at the end of the page. What stood there before is closed, and toasts stand beside it, on a phone above its field. */
export function useDockPlace(leave: () => void, width = '22.5rem') {
  const isBeside = useMatchMedia('(min-width: 40rem)')
  const close = useEffectEvent(leave)
  useEffect(() => {
    const own = () => close()
    sendAway?.()
    sendAway = own
    return () => {
      if (sendAway === own) sendAway = undefined
    }
  }, [])
  useEffect(() => {
    const { style } = document.documentElement
    const size = isBeside ? '--shell-dock-w' : '--shell-dock-foot'
    style.setProperty(size, isBeside ? width : '8.5rem')
    return () => void style.removeProperty(size)
  }, [isBeside, width])
}
