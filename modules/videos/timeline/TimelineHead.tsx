/*
 * Shows the controls above the tracks: time, playing, stepping, zoom and the commands for the
 * chosen clip. State lives in the film editor's observables, which the buttons write to and the
 * timeline's body reads, so neither needs the other as a parent. Changes to the film go through
 * run, while zoom, snapping and playing act directly on their own objects. Phones get a shorter
 * bar with the same clock and play button.
 */
import {
  Flag,
  Magnet,
  Maximize,
  Minus,
  Pause,
  Play,
  Plus,
  Scissors,
  StepBack,
  StepForward,
  Trash2,
  Volume2,
  VolumeX,
} from 'lucide-react'
import { useEffect, useRef } from 'react'
import { toggleMarker } from '~/modules/videos/model/clipCommands'
import { lengthOf } from '~/modules/videos/model/film'
import { formatTimecode, frameOf } from '~/modules/videos/model/timecode'
import { useChosenClip, useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useClipEntries } from '~/modules/videos/screen/useClipEntries'
import { useClipActions } from '~/modules/videos/screen/useClipActions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { useObservable, usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { SliderTrack } from '~/shared/ui/SliderTrack'
import { zoomLimits } from './timelineView'
import { useLead } from './useLead'

/** The time, written with every frame and without React. Frames stand apart, or a minute would read as an hour. */
function Clock() {
  const { t } = useTranslation('videos')
  const { content, player } = useFilmEditor()
  // React renders these two spans empty and the effect fills them, so a new render doesn't
  // overwrite the text.
  const now = useRef<HTMLSpanElement>(null)
  const frames = useRef<HTMLSpanElement>(null)
  const frameRate = usePart(content, (film) => film.frameRate)
  const length = usePart(content, lengthOf)
  useEffect(() => {
    const write = () => {
      // A hundredth of a millisecond is far less than a frame, yet it lifts a time that rounding
      // left just under the edge of a frame over it.
      const time = player.time.get() + 0.01
      if (now.current) now.current.textContent = formatTimecode(time)
      if (frames.current) frames.current.textContent = `+${frameOf(time, frameRate)}`
    }
    // A paused player may not report a time for long, so the first text is written at once. This
    // also refreshes the frames after a new frame rate.
    write()
    // What subscribe returns serves as the cleanup, so the writing ends with the component.
    return player.time.subscribe(write)
  }, [player, frameRate])
  return (
    <span className="tnum ms-2 text-sm whitespace-nowrap">
      <span data-testid="film-time">
        <span ref={now} className="font-medium" />
        <span ref={frames} title={t('frames', 'Frames')} className="ms-1 text-2xs text-muted-foreground" />
      </span>
      <span className="text-muted-foreground"> / {formatTimecode(length)}</span>
    </span>
  )
}

function Zoom() {
  const { t } = useTranslation('videos')
  const { content, scale } = useFilmEditor()
  // Pixels per second, the same observable that TimelineBody lays its rows out by.
  const perSecond = useObservable(scale)
  const length = usePart(content, lengthOf)
  const frameRate = usePart(content, (film) => film.frameRate)
  const { lead } = useLead()
  // The scrolling area belongs to a sibling, so it is looked up in the document. In the first
  // render it isn't there yet, and the width of the window steps in.
  const width = () => document.querySelector('[data-timeline]')?.clientWidth ?? innerWidth
  // The lead holds no tracks and is taken off the width. The lower limit doubles as the target of
  // the button that shows all of the film.
  const [least, most] = zoomLimits(length, width() - lead, frameRate)
  // Buttons and slider both pass through here, so neither can leave the limits.
  const zoom = (next: number) => scale.set(Math.min(most, Math.max(least, next)))
  // The slider works on logarithms, so equal distances multiply the scale equally: from 50 to 100
  // is as far as from 100 to 200. A button press by 1.5 moves it by about 0.41. Its value is
  // clamped as well, since the scale may lie outside limits that have just changed with the film
  // or the window.
  return (
    <div className="flex items-center gap-1">
      <IconButton size="sm" icon={Minus} label={t('zoomOut', 'Zoom out')} onClick={() => zoom(perSecond / 1.5)} />
      <div className="w-24">
        <SliderTrack
          label={t('zoom', 'Zoom of the timeline')}
          min={Math.log(least)}
          max={Math.log(most)}
          step={0.01}
          value={Math.log(Math.min(most, Math.max(least, perSecond)))}
          onChange={(value) => zoom(Math.exp(value))}
        />
      </div>
      <IconButton size="sm" icon={Plus} label={t('zoomIn', 'Zoom in')} onClick={() => zoom(perSecond * 1.5)} />
      <IconButton size="sm" icon={Maximize} label={t('zoomAll', 'Show all of it')} onClick={() => zoom(least)} />
    </div>
  )
}

function PlayButton() {
  const { t } = useTranslation('videos')
  // The button hands over player.toggle without its object, so toggle has to work without this and
  // put up with the click event as its argument.
  const { player } = useFilmEditor()
  // Any rate other than 0 counts as playing, a negative one included.
  const isPlaying = useObservable(player.rate) !== 0
  return (
    <button
      type="button"
      aria-label={isPlaying ? t('pause', 'Pause') : t('play', 'Play')}
      onClick={player.toggle}
      className="touch-target relative flex size-8 items-center justify-center rounded-full bg-foreground text-background"
    >
      {isPlaying ? (
        <Pause size={14} fill="currentColor" aria-hidden />
      ) : (
        <Play size={14} fill="currentColor" aria-hidden />
      )}
    </button>
  )
}

/** Time, playing and adding; what can be done with a clip stands in the bar below. */
function PhoneHead() {
  const { t } = useTranslation('videos')
  // In a read-only editor the third cell stays empty. The outer columns share the width equally,
  // so the play button keeps its place in the middle.
  const { isReadOnly } = useFilmEditor()
  return (
    <div className="grid h-11 shrink-0 grid-cols-[1fr_auto_1fr] items-center px-2">
      <Clock />
      <PlayButton />
      {!isReadOnly && (
        <span className="flex justify-end">
          <IconButton icon={Plus} label={t('addMedia', 'Add media')} onClick={() => openPanel('media')} />
        </span>
      )}
    </div>
  )
}

export function TimelineHead() {
  const { t } = useTranslation('videos')
  // The time isn't observed here, or the whole bar would render with every change. The marker
  // button reads the time and the film at the click instead.
  const { content, player, isCatching, isReadOnly, run } = useFilmEditor()
  const actions = useClipActions()
  const catches = useObservable(isCatching)
  // Without a chosen clip, deleting is disabled and the menu for the clip is left out.
  const clip = useChosenClip()
  // An empty list still counts as a film with slides; only a missing one brings the button for
  // splitting.
  const isInSlides = usePart(content, ({ slides }) => slides !== undefined)
  // A film that doesn't say counts as not muted, so the first press writes true.
  const isMuted = usePart(content, (film) => film.isMuted ?? false)
  const entriesOf = useClipEntries()
  const { isPhone } = useLead()
  // Has to stay below the hooks: the screen can change between phone and wide while this is
  // mounted, and React needs the same hooks in each render.
  if (isPhone) return <PhoneHead />
  return (
    <div className="grid h-11 shrink-0 grid-cols-[1fr_auto_1fr] items-center gap-2 px-3">
      <div className="flex items-center gap-1">
        {!isReadOnly && (
          <>
            {!isInSlides && (
              <Button variant="ghost" size="sm" icon={Scissors} onClick={actions.split}>
                <span className="max-lg:sr-only">{t('split', 'Split')}</span>
              </Button>
            )}
            <IconButton
              size="sm"
              icon={Trash2}
              label={t('delete', 'Delete')}
              shortcut="Delete"
              disabled={!clip}
              onClick={() => actions.remove()}
            />
            {clip && <MoreMenu size="sm" label={t('more', 'More for this clip')} entries={entriesOf(clip)} />}
            <span className="mx-1 h-5 w-px bg-border" />
            <span className="flex gap-1">
              <IconButton
                size="sm"
                icon={Flag}
                label={t('setMarker', 'Set marker')}
                shortcut="M"
                onClick={() => run(toggleMarker(content.get(), player.time.get()))}
              />
              <IconButton
                size="sm"
                icon={Magnet}
                label={t('catch', 'Snap to edges')}
                aria-pressed={catches}
                onClick={() => isCatching.set(!catches)}
              />
            </span>
          </>
        )}
      </div>
      <div className="flex items-center gap-1">
        <IconButton
          size="sm"
          icon={StepBack}
          label={t('frameBack', 'One frame back')}
          shortcut="←"
          onClick={() => player.step(-1)}
        />
        <PlayButton />
        <IconButton
          size="sm"
          icon={StepForward}
          label={t('frameOn', 'One frame on')}
          shortcut="→"
          onClick={() => player.step(1)}
        />
        <Clock />
      </div>
      <div className="flex items-center justify-end gap-2">
        {!isReadOnly && (
          <IconButton
            size="sm"
            icon={isMuted ? VolumeX : Volume2}
            label={isMuted ? t('soundOnAll', 'All sound on') : t('soundOffAll', 'All sound off')}
            aria-pressed={isMuted}
            onClick={() => run({ label: text('videos:step.mute', 'Mute'), film: { isMuted: !isMuted } })}
          />
        )}
        <Zoom />
      </div>
    </div>
  )
}
