/*
 * Shows the kinds of transition as small previews and sets one on a cut of the film. A drop goes
 * to the cut nearest to where it fell, and a click goes to the chosen clip or, without one, to the
 * cut nearest to the playhead. When the chosen clip already has a transition at that cut, its
 * length and pace can be changed here too. Setting goes through setTransition on the film as it is
 * at that moment.
 */
import { nearestCut, setTransition, transitionAt } from '~/modules/videos/model/transitionCommands'
import { easingNames } from '~/modules/videos/inspector/easingNames'
import { easings } from '~/modules/videos/motion/easing'
import { transitionNames } from '~/modules/videos/motion/transitionNames'
import { type TransitionKind, transitionKinds, transitionStyle } from '~/modules/videos/motion/transitions'
import { useChosenClip, useFilmEditor } from '~/modules/videos/screen/filmEditor'
import type { TimelinePlace } from '~/modules/videos/screen/useTakeFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { carry } from '~/shared/drawing/panels/carrying'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'

/**
 * 'none' has no style, so its preview shows the upper picture unchanged.
 */
const middleOf = (type: TransitionKind) => (type === 'none' ? undefined : transitionStyle(type, 0.45, 1, true))

/** Two pictures in the middle of the change. A disc shows what becomes larger or blurred, and a fade begins at one side. */
function Preview({ type }: { type: TransitionKind }) {
  // Halfway through a fade the two pictures would be one even mixture, so a mask from solid at the
  // left to clear at the right shows both of them instead.
  const style = type === 'fade' ? { maskImage: 'linear-gradient(to right, black, transparent)' } : middleOf(type)
  return (
    <span className="relative block aspect-video overflow-hidden rounded-sm bg-teal">
      <span className="absolute inset-0 flex items-center justify-center bg-orange" style={style}>
        <span className="aspect-square h-1/2 rounded-full bg-white" />
      </span>
    </span>
  )
}

/** Dragged onto a cut, or set at the end of the chosen clip. */
export function TransitionsPanel() {
  const { t } = useTranslation('videos')
  const { content, player, run, runLive, settle } = useFilmEditor()
  const chosen = useChosenClip()
  // A chosen clip means its end, unless its start is the only side with a transition; then that
  // one is meant, so it can be changed. With both sides set, or neither, the answer is 'out'.
  const cutHere = () => {
    const film = content.get()
    if (!chosen) return nearestCut(film, player.time.get())
    return { clipId: chosen.id, side: chosen.transitions?.in && !chosen.transitions.out ? 'in' : 'out' } as const
  }
  // Stays empty without a chosen clip, which hides the two fields, although a click on a
  // transition still finds a cut through apply.
  const cut = chosen && cutHere()
  // When there is nothing at the cut, the fields are hidden and 'none' is marked as pressed.
  const current = cut && transitionAt(content.get(), cut)
  // The time is compared with undefined because 0 is a real place to drop at: the very start of
  // the film.
  const apply = (type: TransitionKind, place?: TimelinePlace) => {
    const film = content.get()
    const target = place?.at === undefined ? cutHere() : nearestCut(film, place.at, place.trackId)
    // With no cut to be found, nothing is changed.
    if (target) run(setTransition(film, target, type))
  }
  // Lengths are stored in milliseconds and shown in seconds. The slider ends at the length of the
  // clip, but at 5 at the most and 0.2 at the least: a clip of 3000 gives 3, one of 8000 gives 5,
  // one of 100 gives 0.2. Sliding goes through runLive and is closed by settle, while the pace and
  // the previews use run at once.
  return (
    <div className="grid gap-4 overflow-y-auto px-4 pb-4">
      <p className="text-xs text-muted-foreground">
        {t('transitions.hint', 'Drag one onto a cut, or click it for the end of the chosen clip.')}
      </p>
      {cut && current && (
        <>
          <Slider
            size="sm"
            label={t('length', 'Length')}
            unit=" s"
            min={0.1}
            max={Math.max(0.2, Math.min(5, chosen.duration / 1000))}
            step={0.1}
            value={current.duration / 1000}
            onChange={(seconds) =>
              runLive(setTransition(content.get(), cut, current.type, { duration: seconds * 1000 }))
            }
            onCommit={settle}
          />
          <Select
            label={t('pace', 'Pace')}
            value={current.easing ?? 'linear'}
            options={easings.map((value) => ({ value, label: t(easingNames[value].key, easingNames[value].english) }))}
            onChange={(easing) => run(setTransition(content.get(), cut, current.type, { easing }))}
          />
        </>
      )}
      <ul className="grid grid-cols-2 gap-x-2.5 gap-y-3">
        {transitionKinds.map((type) => {
          const name = t(transitionNames[type].key, transitionNames[type].english)
          return (
            <li key={type}>
              <button
                type="button"
                draggable
                title={t('transitions.dragToApply', 'Drag {{name}} onto a cut', { name })}
                aria-pressed={(current?.type ?? 'none') === type}
                onDragStart={(event) => carry(event, (place) => apply(type, place as TimelinePlace))}
                onClick={() => apply(type)}
                className="grid w-full gap-1 rounded-sm text-start text-xs text-muted-foreground active:opacity-50 aria-pressed:text-foreground aria-pressed:[&>span:first-child]:ring-2 aria-pressed:[&>span:first-child]:ring-primary"
              >
                <Preview type={type} />
                <span>{name}</span>
              </button>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
