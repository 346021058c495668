/*
 * Shows a still picture with a play button and swaps it for a player after a click. `playing`
 * holds the address to play and is unset until then. An address that `frameOfFilm` knows plays in
 * an iframe; a film of the library gets its address from `openThing` and plays in a video element.
 * In the remaining cases the address opens in a new tab.
 */
import { Play } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalThing } from '~/packages/core/portals/portal'
import { safeLink } from '~/shared/ui/safeLink'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { frameOfFilm } from '~/modules/brand/services/filmFrame'
import { openThing, usePortalVisit } from './publicPortal'

/** A film that plays once somebody wants it: until then no other service hears of the visitor. */
export function PortalFilm({ address, film }: { address: string; film?: PortalThing }) {
  const { t } = useTranslation('portals')
  // Missing where no `PortalVisitContext` surrounds the film. Without a visit `openThing` cannot
  // be asked, and `play` opens the address instead.
  const visit = usePortalVisit()
  const [playing, setPlaying] = useState<string>()
  const [hasFailed, setFailed] = useState(false)
  const frame = frameOfFilm(address)
  const place = 'aspect-video w-full overflow-hidden rounded-lg bg-muted'
  const label = film?.name || t('portal.video', 'Video')
  if (playing && frame) {
    return (
      <iframe
        src={`${frame}?autoplay=1`}
        title={label}
        allow="autoplay; fullscreen; picture-in-picture"
        allowFullScreen
        className={place}
      />
    )
  }
  // oxlint-disable-next-line jsx-a11y/media-has-caption -- films of the library bring their words within them
  if (playing) return <video src={playing} controls autoPlay aria-label={label} className={place} />
  // Tries the embedded frame first, then the new tab, then the library. Setting `playing` is what
  // brings the player on the next render.
  const play = async () => {
    if (frame) return setPlaying(frame)
    // Runs before anything is awaited, so the browser still counts it as part of the click and
    // does not block the new tab.
    if (!film || !visit) return window.open(safeLink(address), '_blank', 'noopener,noreferrer')
    // Takes away the message of an earlier try. After a failure `playing` is still unset, so the
    // button stays and can be pressed again.
    setFailed(false)
    try {
      setPlaying(resolveMediaSrc((await openThing(visit, film.id)).url))
    } catch {
      setFailed(true)
    }
    return undefined
  }
  return (
    <>
      <button
        type="button"
        aria-label={t('portal.play', 'Play {{name}}', { name: label })}
        onClick={() => void play()}
        className={`${place} relative flex items-center justify-center`}
      >
        {film?.picture && (
          <img src={resolveMediaSrc(film.picture)} alt="" loading="lazy" className="absolute size-full object-cover" />
        )}
        <span className="portal-button relative flex size-16 items-center justify-center rounded-full">
          <Play size={28} aria-hidden />
        </span>
      </button>
      {hasFailed && <p role="alert">{t('portal.notPlayed', 'The video could not be loaded. Try again.')}</p>}
    </>
  )
}
