import { Phone } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { phonePlace } from './phonePlace'
import { useSoftphone } from './softphone'

/** Who rings, while the phone is closed. */
export function IncomingCallPill() {
  const { t } = useTranslation('calls')
  const { incomingRing, isDrawerOpen, openDrawer } = useSoftphone()
  if (!incomingRing || isDrawerOpen) return null
  return (
    <div
      className={`on-ink fixed bottom-[calc(1rem+var(--shell-tabbar-h,0px))] z-dock rounded-full bg-frame shadow-lg ring-1 ring-border ${phonePlace}`}
    >
      <button
        type="button"
        data-testid="growth-incoming-call-pill-open-button"
        onClick={openDrawer}
        className="flex h-14 max-w-72 items-center gap-3 rounded-full ps-2 pe-6 text-start hover:bg-hover"
      >
        <span className="flex size-10 shrink-0 items-center justify-center rounded-full bg-green text-frame">
          <Phone size={18} aria-hidden />
        </span>
        <span className="sr-only">{t('phone.openIncoming', 'Open incoming call')}</span>
        <span className="min-w-0">
          <span className="block truncate text-sm font-medium">
            <bdi>{incomingRing.contactName ?? formatPhoneForDisplay(incomingRing.from)}</bdi>
          </span>
          <span className="block text-xs text-muted-foreground">{t('phone.incoming', 'Incoming call')}</span>
        </span>
      </button>
    </div>
  )
}
