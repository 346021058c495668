/*
 * Shows the settings for one part of the chosen clip in a sheet at the bottom of the screen. The
 * part comes from the caller, while the clip is read from the editor, so the sheet follows the
 * choice while it is open. The part 'more' opens a menu of actions; the others are matched to
 * their fields by a switch.
 */
import { AnimateFields } from '~/modules/videos/inspector/AnimateFields'
import { SoundFields, TimeFields } from '~/modules/videos/inspector/ClipFields'
import { EffectFields } from '~/modules/videos/inspector/EffectFields'
import { FilterFields } from '~/modules/videos/inspector/FilterFields'
import { KeyFields } from '~/modules/videos/inspector/KeyFields'
import { PlaceFields } from '~/modules/videos/inspector/PlaceFields'
import { ShapeFields } from '~/modules/videos/inspector/ShapeFields'
import { TextFields } from '~/modules/videos/inspector/TextFields'
import type { VideoClip } from '~/modules/videos/model/film'
import { useChosenClip } from '~/modules/videos/screen/filmEditor'
import { useClipEntries } from '~/modules/videos/screen/useClipEntries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MenuSheet } from '~/shared/ui/MenuSheet'
import { Sheet } from '~/shared/ui/Sheet'
import type { ClipPart } from './useClipActs'

function Fields({ clip, part }: { clip: VideoClip; part: ClipPart }) {
  switch (part) {
    case 'text':
      return <TextFields clip={clip} />
    case 'shape':
      return <ShapeFields clip={clip} />
    case 'place':
      return <PlaceFields clip={clip} />
    case 'time':
      return <TimeFields clip={clip} />
    case 'sound':
      return <SoundFields clip={clip} />
    case 'effects':
      // Key frames and effects share one part, so both sets of fields appear in the same sheet.
      return (
        <>
          <KeyFields clip={clip} />
          <EffectFields clip={clip} />
        </>
      )
    case 'animate':
      return <AnimateFields clip={clip} />
    // Catches whatever part is not named above and shows the filters, so a new part needs a case
    // of its own.
    default:
      return (
        <FilterFields
          clip={clip}
          names={['brightness', 'contrast', 'sepia', 'saturation', 'hue', 'grayscale', 'blur']}
        />
      )
  }
}

/** One part of the chosen clip below the film, which stays in view. */
export function ClipSheet({ part, onClose }: { part: ClipPart; onClose: () => void }) {
  const { t } = useTranslation('videos')
  const clip = useChosenClip()
  const entriesOf = useClipEntries()
  // With no clip chosen nothing is drawn, and onClose is not called, so the sheet returns if a
  // clip is chosen while the part is still set.
  if (!clip) return null
  // An empty text falls through to the name, and an empty name to the general word.
  const name = clip.text || clip.name || t('inspector.clip', 'Clip')
  // Has to come before Fields, whose default would answer 'more' with the filters.
  if (part === 'more') return <MenuSheet title={name} entries={entriesOf(clip)} onClose={onClose} />
  // Not modal, so the film above can still be used. The id as the key builds the fields anew when
  // another clip is chosen, and no half-made input carries over from the last one.
  return (
    <Sheet side="bottom" isModal={false} title={name} onClose={onClose}>
      <div className="max-h-[45dvh] overflow-y-auto">
        <Fields key={clip.id} clip={clip} part={part} />
      </div>
    </Sheet>
  )
}
