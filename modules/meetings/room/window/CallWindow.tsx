import { X } from 'lucide-react'
import { Suspense } from 'react'
import { createPortal } from 'react-dom'
import { Link, useLocation } from 'react-router'
import { useCall } from '~/modules/meetings/services/call/callState'
import { useIsCallShown } from '~/modules/meetings/services/call/shownCall'
import { forgetReturn, type LeftCall, useLeftCall } from '~/modules/meetings/services/call/returnToCall'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { WindowBox } from './WindowBox'
import { useWindowPlace } from './windowPlace'

const RunningCall = lazyPart(() => import('./RunningCall').then((file) => file.RunningCall))

/** A huddle is drawn in its conversation. */
const placeOf = ({ code, channelId }: { code: string; channelId?: string }) =>
  channelId ? `/chat/${channelId}` : `/chat/meet/${code}`

/** Keeps a running call at hand on all other pages, and offers the way back after a reload. */
export function CallWindow() {
  const { pathname } = useLocation()
  const address = useCall((call) => (call.phase === 'inside' ? placeOf(call) : undefined))
  const isShown = useIsCallShown()
  const left = useLeftCall()
  const place = useWindowPlace()
  if (isShown || pathname.startsWith('/chat/meet/') || (!address && !left)) return null
  const drawn = address ? (
    <Suspense fallback={null}>
      <RunningCall address={address} />
    </Suspense>
  ) : (
    left && <Return left={left} />
  )
  if (place) return createPortal(drawn, place)
  // The field in which people write is as wide as the chat.
  const isOverField = pathname.startsWith('/chat')
  return (
    <div
      className={classes(
        'fixed start-4 z-dock w-52',
        isOverField ? 'bottom-36' : 'bottom-[calc(1rem+var(--shell-tabbar-h,0px))]',
      )}
    >
      {drawn}
    </div>
  )
}

function Return({ left }: { left: LeftCall }) {
  const { t } = useTranslation('meeting')
  return (
    <WindowBox>
      <div className="flex items-center gap-1 py-2 ps-3 pe-1.5">
        <Link
          to={placeOf(left)}
          onClick={forgetReturn}
          className="touch-target relative min-w-0 flex-1 text-sm font-medium hover:underline"
        >
          {left.channelId ? t('returnToHuddle', 'Return to the huddle') : t('returnToMeeting', 'Return to the meeting')}
          <span className="block truncate text-xs font-normal text-muted-foreground">{left.title}</span>
        </Link>
        <IconButton icon={X} size="sm" label={t('dismiss', 'Don’t return')} onClick={forgetReturn} />
      </div>
    </WindowBox>
  )
}
