import { useEffect, useEffectEvent } from 'react'

const open: (() => void)[] = []

/** What lies over the page without being a dialog, such as a mail that is being written: the phone's back button closes the latest. */
export function useBackCloses(onClose: () => void, isOpen = true): void {
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (!isOpen) return undefined
    const own = () => close()
    open.push(own)
    return () => void open.splice(open.indexOf(own), 1)
  }, [isOpen])
}

export const latestToClose = (): (() => void) | undefined => open.at(-1)
