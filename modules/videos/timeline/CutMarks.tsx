/*
 * Puts a button at each end of a clip that has a transition. A click chooses the clip and opens
 * the panel for transitions. The press is kept from the elements around the button, so it doesn't
 * also act on the timeline beneath.
 */
import { Blend } from 'lucide-react'
import type { VideoClip } from '~/modules/videos/model/film'
import { transitionNames } from '~/modules/videos/motion/transitionNames'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openPanel } from '~/shared/editor/frame/editorPanel'

/** Where one clip turns into the next. */
export function CutMarks({ clips, perSecond }: { clips: VideoClip[]; perSecond: number }) {
  const { t } = useTranslation('videos')
  const { chosen } = useFilmEditor()
  return clips.flatMap(({ id, startTime, duration, transitions = {} }) =>
    (['in', 'out'] as const).flatMap((side) => {
      const transition = transitions[side]
      // An empty array adds nothing to the flattened list, so ends without a transition get no
      // button.
      if (!transition) return []
      // A type that has no name of its own is labelled as a fade.
      const name = transitionNames[transition.type] ?? transitionNames.fade
      // A clip from 2000 ms that lasts 3000 has its marks at 2000 and 5000, or 100 and 250 px at
      // 50 px per second.
      const at = side === 'in' ? startTime : startTime + duration
      return (
        <button
          key={`${id} ${side}`}
          type="button"
          aria-label={t(name.key, name.english)}
          onPointerDown={(event) => event.stopPropagation()}
          onClick={() => {
            // Chosen before the panel opens, so that the panel finds this clip.
            chosen.set(id)
            openPanel('transitions')
          }}
          className="absolute top-1/3 z-sticky flex size-5.5 -translate-1/2 items-center justify-center rounded-sm border bg-card shadow-xs"
          style={{ left: (at * perSecond) / 1000 }}
        >
          <Blend size={14} aria-hidden />
        </button>
      )
    }),
  )
}
