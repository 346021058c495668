import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { Resizable } from '~/shared/ui/Resizable'
import { Sheet } from '~/shared/ui/Sheet'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import type { MailPanelState } from './useMailPanel'

const narrowest = 256
const widest = 480
const usual = 296

/** What belongs to the open message: who writes, and what the team does about it. */
export function MailPanel({ messageId, panel }: { messageId: string; panel: MailPanelState }) {
  const { t } = useTranslation('comms')
  const parts = <FeatureParts key={messageId} place="mail panel" recordId={messageId} />
  if (panel.isBeside) return panel.isOpen && <Beside>{parts}</Beside>
  return (
    <Sheet title={t('panel.title', 'Details')} isOpen={panel.isOpen} onClose={panel.toggle}>
      {parts}
    </Sheet>
  )
}

/** A mail that is being written leaves it in view. */
function Beside({ children }: { children: React.ReactNode }) {
  const { t } = useTranslation('comms')
  const [width, setWidth] = usePersistedState('zorvex:mail-panel-width', usual)
  const box = useRef<HTMLElement>(null)
  useEffect(() => {
    const element = box.current
    if (!element) return
    const { style } = document.documentElement
    const sizes = new ResizeObserver(() => style.setProperty('--composer-end', `${element.offsetWidth}px`))
    sizes.observe(element)
    return () => {
      sizes.disconnect()
      style.removeProperty('--composer-end')
    }
  }, [])
  return (
    <Resizable
      label={t('panel.title', 'Details')}
      handle="start"
      width={width}
      min={narrowest}
      max={widest}
      onChange={setWidth}
    >
      <aside
        ref={box}
        aria-label={t('panel.title', 'Details')}
        className="min-h-0 flex-1 overflow-y-auto border-s bg-background [&>section:first-child]:border-t-0"
      >
        {children}
      </aside>
    </Resizable>
  )
}
