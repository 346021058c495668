/*
 * Puts together the menu for the chosen clip: each entry stays or falls by the kind of clip, and
 * some also by whether the film has slides. Splitting and deleting act at once through
 * `useClipActions`, while the other entries hand the name of a part to `show` and leave the
 * opening to the caller. The order of the list is the order in the menu.
 */
import {
  ALargeSmall,
  Blend,
  Ellipsis,
  Gauge,
  Move,
  Scissors,
  Shapes,
  SlidersHorizontal,
  Sparkles,
  Timer,
  Trash2,
  Volume2,
} from 'lucide-react'
import { hasSound, isDrawn, mediaKindOf } from '~/modules/videos/model/film'
import { useChosenClip, useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useClipActions } from '~/modules/videos/screen/useClipActions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import type { MenuItem } from '~/shared/ui/menuEntries'

/** What a phone shows of a clip at a time. */
export type ClipPart = 'text' | 'shape' | 'place' | 'time' | 'sound' | 'filters' | 'effects' | 'animate' | 'more'

/** What the bar of a phone offers for the chosen clip; nothing while none is chosen. */
export function useClipActs(show: (part: ClipPart) => void): MenuItem[] | undefined {
  const { t } = useTranslation('videos')
  const { content, isReadOnly } = useFilmEditor()
  // An empty list of slides counts as slides too; only `undefined` doesn't.
  const isInSlides = usePart(content, ({ slides }) => slides !== undefined)
  const actions = useClipActions()
  const clip = useChosenClip()
  // Has to come after the hooks above, which React needs in the same order on every render.
  if (!clip || isReadOnly) return undefined
  const kind = mediaKindOf(clip)
  const part = (id: ClipPart, icon: MenuItem['icon'], label: string) => ({ icon, label, onSelect: () => show(id) })
  // 'time' is offered under one of two labels: a clip with sound gets Speed, one without gets
  // Length, and within slides the one without gets neither.
  const acts: (MenuItem | false)[] = [
    !isInSlides && { icon: Scissors, label: t('split', 'Split'), onSelect: actions.split },
    kind === 'text' && part('text', ALargeSmall, t('text.title', 'Text')),
    clip.type === 'shape' && part('shape', Shapes, t('shape.title', 'Shape')),
    hasSound(clip)
      ? part('time', Gauge, t('speed', 'Speed'))
      : !isInSlides && part('time', Timer, t('length', 'Length')),
    hasSound(clip) && part('sound', Volume2, t('volume', 'Volume')),
    (kind === 'video' || kind === 'image') && part('filters', SlidersHorizontal, t('filters', 'Filters')),
    (kind === 'video' || kind === 'image') && part('effects', Sparkles, t('inspector.effects', 'Effects')),
    isDrawn(clip) && part('animate', Blend, t('inspector.animate', 'Animate')),
    isDrawn(clip) && part('place', Move, t('place.size', 'Size')),
    { icon: Trash2, label: t('delete', 'Delete'), onSelect: () => actions.remove() },
    part('more', Ellipsis, t('common:more', 'More')),
  ]
  // A condition that isn't met leaves `false` in the list, which must not reach the menu.
  return acts.filter((act) => act !== false)
}
