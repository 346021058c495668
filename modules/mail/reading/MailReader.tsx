import { useEffect, useRef, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = {
  bar: ReactNode
  /** Above the conversation: who else is here. Below it, notices and the mail that is being written would lie over it. */
  line: ReactNode
  foot: ReactNode
  children: ReactNode
}

/** What is read. A mail that is being written stands over it, as wide, and leaves its last line to be read. */
export function MailReader({ bar, line, foot, children }: Props) {
  const { t } = useTranslation('comms')
  const box = useRef<HTMLElement>(null)
  useEffect(() => {
    const element = box.current
    if (!element) return
    const { style } = document.documentElement
    const sizes = new ResizeObserver(() => style.setProperty('--composer-width', `${element.offsetWidth - 32}px`))
    sizes.observe(element)
    return () => {
      sizes.disconnect()
      style.removeProperty('--composer-width')
    }
  }, [])
  return (
    <section
      ref={box}
      aria-label={t('conversation', 'Conversation')}
      className="flex min-h-0 min-w-0 flex-1 flex-col bg-card"
    >
      {bar}
      <div className="flex min-h-0 flex-1 flex-col md:pb-[var(--composer-height,0px)]">
        {line}
        <div className="min-h-0 flex-1 overflow-y-auto">{children}</div>
      </div>
      {foot}
    </section>
  )
}
