import { useEffect, useRef, useState } from 'react'
import { followTips } from './followTips'
import type { TipBubble } from './TipBubble'

/** Shows the words of the control that somebody points at or comes to: once for all `Tooltip`s of the page. */
export function Tips() {
  const [control, setControl] = useState<HTMLElement>()
  const [Bubble, setBubble] = useState<typeof TipBubble>()
  const close = useRef<() => void>(undefined)
  useEffect(() => {
    const prepare = () => {
      import('./TipBubble').then(
        (file) => setBubble(() => file.TipBubble),
        () => undefined,
      )
    }
    const following = followTips(setControl, prepare)
    close.current = following.close
    return following.stop
  }, [])
  return control && Bubble && <Bubble key={control.dataset.tip} control={control} onClose={() => close.current?.()} />
}
