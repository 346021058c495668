import { AudioLines, Copy, Link2Off, Scissors, Shapes, Trash2, Volume2 } from 'lucide-react'
import { copyClip, putIntoShape, splitSound, unlink } from '~/modules/videos/model/mediaCommands'
import { hasSound, mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import { shapeTypes } from '~/modules/videos/playing/shapes'
import { shapeNames } from '~/modules/videos/panels/shapeNames'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useFilmEditor } from './filmEditor'
import { useClipActions } from './useClipActions'
import { useTrackNames } from './useTrackNames'

/** What the menu of a clip offers. */
export function useClipEntries() {
  const { t } = useTranslation('videos')
  const { content, cutting, run, isReadOnly } = useFilmEditor()
  const isInSlides = usePart(content, ({ slides }) => slides !== undefined)
  const actions = useClipActions()
  const names = useTrackNames()
  return (clip: VideoClip): MenuEntry[] => {
    if (isReadOnly) return []
    const hasPicture = ['video', 'image'].includes(mediaKindOf(clip))
    return [
      { label: t('split', 'Split'), icon: Scissors, shortcut: 'S', onSelect: actions.split },
      { label: t('duplicate', 'Duplicate'), icon: Copy, onSelect: () => run(copyClip(content.get(), clip.id)) },
      hasPicture && {
        label: t('intoShape', 'Put into a shape'),
        icon: Shapes,
        entries: shapeTypes.map((shape) => ({
          label: t(shapeNames[shape].key, shapeNames[shape].english),
          checked: (clip.shapeType ?? 'rectangle') === shape,
          onSelect: () => run(putIntoShape(content.get(), clip.id, shape)),
        })),
      },
      clip.type === 'video' &&
        !clip.muted && {
          label: t('splitSound', 'Split off the sound'),
          icon: Volume2,
          onSelect: () => run(splitSound(content.get(), clip.id, names)),
        },
      hasSound(clip) &&
        !isInSlides && {
          label: t('pauses.find', 'Find pauses and filler words'),
          icon: AudioLines,
          onSelect: () => cutting.set(clip.id),
        },
      clip.linkId !== undefined && {
        label: t('unlink', 'Unlink'),
        icon: Link2Off,
        onSelect: () => run(unlink(content.get(), clip.id)),
      },
      'line',
      {
        label: t('leaveGap', 'Leave a gap'),
        shortcut: '⇧Delete',
        onSelect: () => actions.remove(true),
      },
      {
        label: t('delete', 'Delete'),
        icon: Trash2,
        shortcut: 'Delete',
        danger: true,
        onSelect: () => actions.remove(),
      },
    ]
  }
}
