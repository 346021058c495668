/*
 * Draws the head at the start of a track's row: an icon for its state, its name, a sound button
 * and a popover with settings for the whole track. Handlers build a command from the film that
 * `content.get()` returns at that moment and pass it to `run`, so nothing is edited in place. The
 * volume slider goes through `runLive` while it moves and calls `settle` once at the end. Where
 * the editor is read-only the popover isn't rendered at all, which is why its fields check no
 * permission themselves.
 */
import { ArrowDown, ArrowUp, Captions, Ellipsis, EyeOff, Film, Lock, Music, Type, Volume2, VolumeX } from 'lucide-react'
import { changeTrack } from '~/modules/videos/model/clipCommands'
import { inRowOrder, type VideoTrack } from '~/modules/videos/model/film'
import { moveTrack } from '~/modules/videos/model/trackCommands'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'

/**
 * The first three keys are track types; `captions` is picked by the flag `isCaptions` instead, so
 * a new track type needs an entry here.
 */
const icons = { text: Type, video: Film, audio: Music, captions: Captions }
const steps = {
  mute: text('videos:step.mute', 'Mute'),
  volume: text('videos:step.trackVolume', 'Volume of the track'),
  hide: text('videos:step.hideTrack', 'Hide or show track'),
  lock: text('videos:step.lockTrack', 'Lock or unlock track'),
}

/** What holds for a track as a whole. */
function TrackFields({ track }: { track: VideoTrack }) {
  const { t } = useTranslation('videos')
  const { content, run, runLive, settle } = useFilmEditor()
  // The film is read when the change is made, not when the fields were drawn, so a change builds
  // on what other edits have done since.
  const change = (changes: Partial<VideoTrack>, step: keyof typeof steps) =>
    changeTrack(content.get(), track.id, changes, steps[step])
  // Rows are counted among tracks of the same type only. With two video tracks and one audio
  // track, the audio track has a single row and gets no move buttons, while the upper video track
  // can only go down.
  const rows = inRowOrder(content.get().tracks).filter(({ type }) => type === track.type)
  const row = rows.findIndex(({ id }) => id === track.id)
  // An audio track has nothing to show, so it gets no switch for hiding; a text track in turn gets
  // no volume.
  const isSeen = track.type !== 'audio'
  return (
    <div className="grid gap-3">
      <h2 className="truncate text-sm font-semibold">{track.name}</h2>
      {track.type !== 'text' && (
        <Slider
          size="sm"
          label={t('volume', 'Volume')}
          unit="%"
          value={track.volume}
          onChange={(volume) => runLive(change({ volume }, 'volume'))}
          onCommit={settle}
        />
      )}
      {isSeen && (
        <Switch
          label={t('track.hidden', 'Hidden')}
          value={!track.visible}
          onChange={(isHidden) => run(change({ visible: !isHidden }, 'hide'))}
        />
      )}
      <Switch
        label={t('track.locked', 'Locked')}
        value={track.locked}
        onChange={(locked) => run(change({ locked }, 'lock'))}
      />
      {rows.length > 1 && (
        <div className="flex gap-2">
          <Button
            size="sm"
            icon={ArrowUp}
            disabled={row === 0}
            onClick={() => run(moveTrack(content.get(), track.id, -1))}
          >
            {t('track.up', 'Move up')}
          </Button>
          <Button
            size="sm"
            icon={ArrowDown}
            disabled={row === rows.length - 1}
            onClick={() => run(moveTrack(content.get(), track.id, 1))}
          >
            {t('track.down', 'Move down')}
          </Button>
        </div>
      )}
    </div>
  )
}

/**
 * `height` is that of the clips alone; the room for keyframes below them isn't part of it.
 */
type Props = { track: VideoTrack; width: number; height: number }

/** The name of a track, which stays in view, with what can be done with all of it. */
export function TrackHead({ track, width, height }: Props) {
  const { t } = useTranslation('videos')
  const { content, isReadOnly, run } = useFilmEditor()
  // The order decides which state is seen: a track that is both hidden and locked shows the
  // crossed eye, and the icon of its kind appears only when it is neither.
  const Icon = !track.visible ? EyeOff : track.locked ? Lock : icons[track.isCaptions ? 'captions' : track.type]
  const mute = () => run(changeTrack(content.get(), track.id, { muted: !track.muted }, steps.mute))
  return (
    <div
      className="sticky start-0 z-dock flex shrink-0 items-center border-e bg-background ps-3 pe-1 text-xs text-muted-foreground"
      style={{ width, height }}
    >
      <Icon size={14} className="me-2 shrink-0" aria-hidden />
      <span className="flex-1 truncate">{track.name}</span>
      {track.type !== 'text' && (
        <IconButton
          size="xs"
          icon={track.muted ? VolumeX : Volume2}
          label={track.muted ? t('unmute', 'Sound on') : t('mute', 'Sound off')}
          aria-pressed={track.muted}
          disabled={isReadOnly}
          onClick={mute}
        />
      )}
      {!isReadOnly && (
        <Popover
          label={track.name}
          side="top"
          trigger={
            <IconButton
              size="xs"
              icon={Ellipsis}
              label={t('track.more', 'More for “{{name}}”', { name: track.name })}
            />
          }
        >
          <TrackFields track={track} />
        </Popover>
      )}
    </div>
  )
}
