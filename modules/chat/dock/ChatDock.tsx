import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { AnnouncementErrorBoundary } from '~/shared/announcements/AnnouncementErrorBoundary'
import { CommandCentreErrorFallback } from '~/shared/errors/CommandCentreErrorFallback'
import { useDockPlace } from '~/shared/nav/useDockPlace'
import { classes } from '~/shared/ui/classes'
import { Resizable } from '~/shared/ui/Resizable'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useIsMobile, useMatchMedia } from '~/shared/ui/useMatchMedia'
import { changeChatDock, maxWidth, minWidth, useChatDock } from './chatDockStore'

const DockContent = lazyWithRetry(() => import('./DockContent').then((file) => file.DockContent))

/** The chat beside the page that one works on. */
export function ChatDock() {
  const { open } = useChatDock()
  const isMobile = useIsMobile()
  const isInChat = useLocation().pathname.startsWith('/chat')
  return open && !isMobile && !isInChat && <OpenDock />
}

function OpenDock() {
  const { t } = useTranslation('chat')
  const { mode, width } = useChatDock()
  const hasRoom = useMatchMedia('(min-width: 80rem)')
  const isPinned = mode === 'pinned' && hasRoom
  useDockPlace(() => changeChatDock({ open: false }), `${isPinned ? width : 360}px`)
  const label = t('i18n.chatDock', 'Chat dock')
  const panel = (
    <aside
      aria-label={label}
      className={classes(
        'flex min-h-0 flex-1 flex-col border-s bg-card [--ground:hsl(var(--card))]',
        !isPinned &&
          'fixed end-0 top-[calc(var(--spacing-topbar)+var(--inset-top,0px))] bottom-[var(--inset-bottom,0px)] z-dock w-panel animate-fade shadow-md',
      )}
    >
      <AnnouncementErrorBoundary fallback={<CommandCentreErrorFallback compact />}>
        <Suspense fallback={<Skeleton size="panel" rows={8} />}>
          <DockContent />
        </Suspense>
      </AnnouncementErrorBoundary>
    </aside>
  )
  if (!isPinned) return panel
  return (
    <Resizable
      label={label}
      handle="start"
      width={width}
      min={minWidth}
      max={maxWidth}
      onChange={(next) => changeChatDock({ width: next })}
    >
      {panel}
    </Resizable>
  )
}
