import { Monitor } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Peer } from '~/modules/meetings/services/call/callState'
import { classes } from '~/shared/ui/classes'
import { VideoTrackView } from './VideoTrackView'

const untilStill = 3000

type Props = {
  participant: Peer
  /** Hears how many times as wide as high it is. */
  onShape?: (shape: number) => void
}

/** A shared screen, whole, with the name of who shares it. The pointer hides while nobody moves. */
export function MeetingScreenTile({ participant: { name, screen }, onShape }: Props) {
  const { t } = useTranslation('meeting')
  const [movedAt, setMovedAt] = useState(0)
  const [isStill, setStill] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setStill(true), untilStill)
    return () => clearTimeout(timer)
  }, [movedAt])
  if (!screen) return null
  const wake = () => {
    setStill(false)
    // Once a second is often enough to start the time anew.
    setMovedAt(Math.floor(Date.now() / 1000))
  }
  return (
    <div
      onPointerMove={wake}
      className={classes(
        'relative size-full min-h-0 min-w-0 overflow-hidden rounded-lg bg-black',
        isStill && 'cursor-none',
      )}
    >
      <VideoTrackView track={screen} isWhole onShape={onShape} />
      <span className="absolute start-2 top-2 flex h-6 items-center gap-1.5 rounded-sm bg-frame/80 px-2 text-xs font-medium text-frame-foreground">
        <Monitor size={14} aria-hidden />
        {t('screenOf', "{{name}}'s screen", { name })}
      </span>
    </div>
  )
}
