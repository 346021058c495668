/*
 * Shows the slides of a film as a row of blocks with small pictures, and lets them be chosen,
 * reordered, lengthened, copied, removed and added. Lengths in milliseconds become pixels through
 * perSecond. A drag writes only to the style of the block's element, and the film changes once, on
 * release, through run. Each edit is a function from the slides model applied to the film, and the
 * row is drawn again from the content it observes. In a read-only editor the blocks still move the
 * playhead, but nothing can be edited.
 */
import { Copy, Plus, Presentation, Trash2 } from 'lucide-react'
import type { PointerEvent } from 'react'
import { type FilmMedia, mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import {
  addSlide,
  changeSlide,
  clipsOnSlide,
  copySlide,
  moveSlide,
  type PlacedSlide,
  placedSlides,
  removeSlide,
  slideAt,
} from '~/modules/videos/model/slides'
import { shapeClipPath } from '~/modules/videos/playing/shapes'
import { sizeOfLetters } from '~/modules/videos/rendering/wordLines'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useShownTime } from '~/modules/videos/screen/useShownTime'
import { useSlideName } from '~/modules/videos/screen/useSlideName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useMediaFrames } from './useMediaLooks'
import { useLead } from './useLead'

/**
 * In pixels. Less the inset above and below, about 80 remain for a block: 60 for the picture and
 * 20 for the line with the name.
 */
const height = 88
/**
 * Also sets the scale of the letters. In a film 1080 high, 60 / 1080 turns a font size of 48 into
 * about 2.7 pixels.
 */
const pictureHeight = 60
/**
 * Pixels the pointer has to travel before a press counts as a drag.
 */
const beginsAfter = 3
/**
 * Milliseconds. Both the preview and the stored duration of a stretched slide stop here.
 */
const shortest = 500

/** One thing on a slide, seen from afar. */
function SmallClip({ clip, media, scale }: { clip: VideoClip; media?: FilmMedia; scale: number }) {
  // Place and size are percentages of the slide, so they need no scaling. A clip without a
  // transform fills the slide.
  const { x = 0, y = 0, width = 100, height: tall = 100, rotation = 0 } = clip.transform ?? {}
  const place = { left: `${x}%`, top: `${y}%`, width: `${width}%`, height: `${tall}%`, rotate: `${rotation}deg` }
  const isFilm = mediaKindOf(clip) === 'video' && !media?.poster
  // Hooks can't be called conditionally, so the condition goes in as an argument: frames are
  // wanted only for a video without a poster.
  const frames = useMediaFrames(clip.storageKey, isFilm)
  const poster = media?.poster ?? frames?.[0]?.address
  const picture = poster && `url("${poster}") center / ${clip.isFrame ? 'cover' : 'contain'} no-repeat`
  // A picture wins over the colour. Only a shape is filled with its colour; for other clips it
  // serves as the text colour alone.
  const background = picture ?? (clip.type === 'shape' ? clip.color : undefined)
  return (
    <span
      className="absolute flex items-center justify-center overflow-visible whitespace-pre"
      style={{
        ...place,
        background,
        color: clip.color,
        clipPath: clip.type === 'shape' ? shapeClipPath(clip.shapeType) : undefined,
        fontFamily: clip.fontFamily,
        fontWeight: clip.fontWeight,
        fontSize: (clip.fontSize ?? 48) * scale,
        fontVariationSettings: sizeOfLetters(clip.fontSize),
        lineHeight: 1.2,
      }}
    >
      {clip.type === 'text' && clip.text}
    </span>
  )
}

/** The slides in their order, each as wide as it is long. */
export function SlidesRow({ perSecond, media }: { perSecond: number; media: Map<string, FilmMedia> }) {
  const { t } = useTranslation('videos')
  const { content, player, isReadOnly, run } = useFilmEditor()
  const film = useObservable(content)
  const current = slideAt(film, useShownTime())
  const nameOf = useSlideName()
  const { lead, isPhone } = useLead()
  const slides = placedSlides(film)
  const { resolution } = film
  // The sum of all durations is where the last slide ends, provided they follow each other without
  // gaps. The button for a new slide stands there.
  const end = slides.reduce((sum, { duration }) => sum + duration, 0)

  // Serves both the block, which is moved, and its right edge, which changes the duration. The
  // listeners keep the slide and the scale as they were at the press.
  const drag = (event: PointerEvent<HTMLElement>, slide: PlacedSlide, isEdge: boolean) => {
    event.stopPropagation()
    const block = event.currentTarget.closest<HTMLElement>('[data-slide]')
    // Slightly past the start, because that instant is also the end of the slide before. This
    // comes ahead of the checks below, so a press chooses a slide in a read-only editor, too.
    if (!isEdge) player.seek(slide.start + 0.01)
    if (event.button !== 0 || isReadOnly || !block) return
    // One signal for all three listeners on the window, so a single abort removes them together.
    const dragging = new AbortController()
    const { signal } = dragging
    let by = 0
    const follow = ({ clientX }: globalThis.PointerEvent) => {
      const moved = clientX - event.clientX
      // As long as nothing has moved, 1 or 2 pixels are ignored, so an unsteady click doesn't
      // reorder anything.
      if (by === 0 && Math.abs(moved) < beginsAfter) return
      by = (moved * 1000) / perSecond
      // Held to the same minimum as on release, so the width seen is the length stored. A slide of
      // 2000 ms pulled back by 1800 stays at 500, not 200.
      if (isEdge) block.style.width = `${(Math.max(shortest, slide.duration + by) * perSecond) / 1000}px`
      else block.style.translate = `${moved}px`
      block.dataset.moving = 'yes'
    }
    const letGo = () => {
      dragging.abort()
      // The shift was only a preview. Left in place, it would add to the new position that React
      // gives the block.
      block.style.translate = ''
      delete block.dataset.moving
      // A press without a drag ends here and leaves no step behind.
      if (by === 0) return
      if (isEdge)
        return run(
          changeSlide(content.get(), slide.id, { duration: Math.max(shortest, Math.round(slide.duration + by)) }),
        )
      // The new index is the number of other slides whose middle lies before the middle of the
      // dragged one. With three slides of 2000 ms, moving the first by 2500 puts its middle at
      // 3500; the others have theirs at 3000 and 5000, so it lands at index 1, between them.
      const middle = slide.start + slide.duration / 2 + by
      const others = slides.filter(({ id }) => id !== slide.id)
      run(moveSlide(content.get(), slide.id, others.filter((one) => one.start + one.duration / 2 < middle).length))
    }
    // On the window, so the drag goes on when the pointer leaves the block.
    window.addEventListener('pointermove', follow, { signal })
    window.addEventListener('pointerup', letGo, { signal })
    // A cancelled pointer ends the drag like a release: what was moved so far is kept.
    window.addEventListener('pointercancel', letGo, { signal })
  }
  return (
    <div className="flex" style={{ height }}>
      <div
        className={classes(
          'flex shrink-0 items-center gap-2 ps-4 text-xs text-muted-foreground',
          !isPhone && 'sticky start-0 z-dock border-e bg-background',
        )}
        style={{ width: lead }}
      >
        {!isPhone && (
          <>
            <Presentation size={14} aria-hidden />
            {t('slides', 'Slides')}
          </>
        )}
      </div>
      <ul className="relative isolate flex-1">
        {slides.map((slide, index) => (
          <ContextMenu
            key={slide.id}
            entries={
              isReadOnly
                ? []
                : [
                    { label: t('duplicate', 'Duplicate'), icon: Copy, onSelect: () => run(copySlide(film, slide.id)) },
                    {
                      label: t('delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      disabled: slides.length === 1,
                      onSelect: () => run(removeSlide(film, slide.id)),
                    },
                  ]
            }
          >
            <li
              data-slide={slide.id}
              className="absolute inset-y-1 px-0.5 data-moving:z-dock data-moving:opacity-80"
              style={{ left: (slide.start * perSecond) / 1000, width: (slide.duration * perSecond) / 1000 }}
            >
              <button
                type="button"
                aria-current={slide.id === current?.id}
                onPointerDown={(event) => drag(event, slide, false)}
                onClick={() => player.seek(slide.start + 0.01)}
                onKeyDown={(event) => {
                  const to = event.altKey && { ArrowLeft: index - 1, ArrowRight: index + 1 }[event.key]
                  // Without Alt the value is false, and for other keys it is undefined. Testing
                  // the type rather than the truth lets index 0 through, the target when the
                  // second slide moves left.
                  if (typeof to !== 'number' || isReadOnly) return
                  // Alt with an arrow key goes back or forward in the history of some browsers.
                  event.preventDefault()
                  event.stopPropagation()
                  // At either end the target is held within the list: left from the first slide
                  // gives -1, which becomes 0.
                  run(moveSlide(film, slide.id, Math.max(0, Math.min(slides.length - 1, to))))
                }}
                className={classes(
                  'flex size-full touch-none flex-col overflow-hidden rounded-sm border bg-muted text-start text-xs select-none',
                  slide.id === current?.id && 'border-primary ring-1 ring-primary',
                )}
              >
                <span
                  aria-hidden
                  className="relative block shrink-0 overflow-hidden"
                  style={{ height: pictureHeight, width: (pictureHeight * resolution.width) / resolution.height }}
                >
                  {clipsOnSlide(film, slide.id).map((clip) => (
                    <SmallClip
                      key={clip.id}
                      clip={clip}
                      media={media.get(clip.storageKey ?? '')}
                      scale={pictureHeight / resolution.height}
                    />
                  ))}
                </span>
                <span className="truncate px-1.5 leading-5">{slide.name}</span>
              </button>
              <span
                className="absolute inset-y-0 end-0 w-2 cursor-ew-resize touch-none"
                onPointerDown={(event) => drag(event, slide, true)}
              />
            </li>
          </ContextMenu>
        ))}
        {!isReadOnly && (
          <li className="absolute inset-y-1 flex items-center ps-2" style={{ left: (end * perSecond) / 1000 }}>
            <IconButton
              icon={Plus}
              variant="secondary"
              label={t('addSlide', 'Add slide')}
              onClick={() => {
                run(addSlide(content.get(), nameOf))
                // Here end is still the sum from the last render, without the slide just added, so
                // the playhead goes to just behind the former last slide.
                player.seek(end + 0.01)
              }}
            />
          </li>
        )}
      </ul>
    </div>
  )
}
