import { Check } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { FetchedFrame } from '~/modules/exchange/services/importing/figmaPages'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

export type FigmaFrame = Omit<FetchedFrame, 'svg'>

type Props = {
  frames: FigmaFrame[]
  /** Small pictures by the ids of their frames; null where there is none. */
  thumbnailMap: Map<string, string | null>
  chosen: Set<string>
  toggleFrame: (nodeId: string) => void
  /** Told of the frames that are in view by now. */
  onShown: (frames: FigmaFrame[]) => void
}

export const framesAtOnce = 12

/** The frames of a file, more of them as one scrolls on. */
export function FigmaFrameGrid({ frames, thumbnailMap, chosen, toggleFrame, onShown }: Props) {
  const { t } = useTranslation('projects')
  const [shown, setShown] = useState(framesAtOnce)
  const visible = Math.min(shown, frames.length)
  const more = useRef<HTMLParagraphElement>(null)
  const tell = useEffectEvent(() => onShown(frames.slice(0, visible)))
  useEffect(() => tell(), [visible])
  useEffect(() => {
    if (!more.current) return undefined
    const watcher = new IntersectionObserver(
      ([entry]) => entry?.isIntersecting && setShown((before) => before + framesAtOnce),
      { root: more.current.closest('form'), rootMargin: '100px' },
    )
    watcher.observe(more.current)
    return () => watcher.disconnect()
    // It is watched anew after each step, in case it is still in view.
  }, [visible])
  return (
    <>
      <ul className="grid grid-cols-2 gap-3 sm:grid-cols-3">
        {frames.slice(0, visible).map(({ nodeId, name }) => {
          const picture = thumbnailMap.get(nodeId)
          const isChosen = chosen.has(nodeId)
          return (
            <li key={nodeId}>
              <button
                type="button"
                aria-pressed={isChosen}
                onClick={() => toggleFrame(nodeId)}
                className={classes(
                  'relative grid w-full gap-1.5 rounded-md border p-2 text-start',
                  isChosen ? 'border-primary bg-primary-soft' : 'hover:bg-hover',
                )}
              >
                <span className="flex h-32 items-center justify-center overflow-hidden rounded-xs bg-stage">
                  {picture ? (
                    <img src={picture} alt="" className="max-h-full max-w-full object-contain" />
                  ) : (
                    picture === undefined && <span className="h-24 w-14 animate-skeleton rounded-xs bg-muted" />
                  )}
                </span>
                <span className="truncate text-xs font-medium">{name}</span>
                {isChosen && (
                  <span className="absolute end-3 top-3 flex size-5 items-center justify-center rounded-full bg-primary text-primary-foreground">
                    <Check size={12} strokeWidth={3} aria-hidden />
                  </span>
                )}
              </button>
            </li>
          )
        })}
      </ul>
      {visible < frames.length && (
        <p ref={more} className="py-2 text-center text-xs text-muted-foreground">
          {t('figmaImport.loadingMore', 'Loading more… ({{visible}}/{{total}})', { visible, total: frames.length })}
        </p>
      )}
    </>
  )
}
