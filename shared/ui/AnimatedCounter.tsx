import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = {
  from?: number
  to: number
  /** In milliseconds. */
  duration?: number
  prefix?: string
  suffix?: string
}

/** A figure that counts up or down to its value, quickly at first. */
export function AnimatedCounter({ from = 0, to, duration = 2000, prefix = '', suffix = '' }: Props) {
  const { i18n } = useTranslation()
  const [shown, setShown] = useState(from)
  useEffect(() => {
    if (to === from) return undefined
    const start = performance.now()
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    let frame = 0
    const count = () => {
      const elapsed = isStill ? 1 : Math.min(1, (performance.now() - start) / duration)
      setShown(Math.floor(from + (to - from) * (1 - (1 - elapsed) ** 2)))
      if (elapsed < 1) frame = requestAnimationFrame(count)
    }
    frame = requestAnimationFrame(count)
    return () => cancelAnimationFrame(frame)
  }, [from, to, duration])
  return (
    <span className="tnum">
      {prefix}
      {shown.toLocaleString(i18n.language)}
      {suffix}
    </span>
  )
}
