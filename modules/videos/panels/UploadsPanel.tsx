/*
 * Switches between uploaded videos, images and sounds. Sounds are listed by SoundLibrary with the
 * personal source, and the other two by OwnFiles, which is told the chosen kind; FilmAdapter wraps
 * them both.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useShownPart } from '~/shared/drawing/panels/mediaSearch'
import { OwnFiles } from '~/shared/drawing/panels/OwnFiles'
import { Tabs } from '~/shared/ui/Tabs'
import { FilmAdapter } from './FilmAdapter'
import { SoundLibrary } from './SoundLibrary'

/** What a person has uploaded in any editor, for this film as well. */
export function UploadsPanel() {
  const { t } = useTranslation('editor')
  // Begins with the videos. The same value marks the tab and picks the list, so the values of the
  // tabs have to be ones OwnFiles knows, apart from 'sounds'.
  const [kind, setKind] = useShownPart<'videos' | 'sounds'>('videos')
  return (
    <FilmAdapter>
      <div className="shrink-0 px-4 pb-3">
        <Tabs
          variant="segmented"
          label={t('panels.uploads', 'Uploads')}
          value={kind}
          onChange={setKind}
          tabs={[
            { value: 'videos', label: t('uploads.videos', 'Videos') },
            { value: 'pictures', label: t('uploads.pictures', 'Images') },
            { value: 'sounds', label: t('videos:sounds.title', 'Sounds') },
          ]}
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        {kind === 'sounds' ? <SoundLibrary source="personal" /> : <OwnFiles kind={kind} />}
      </div>
    </FilmAdapter>
  )
}
