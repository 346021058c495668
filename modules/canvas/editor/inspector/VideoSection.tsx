import { Check, RefreshCw } from 'lucide-react'
import { useRef } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { pictureSourcesOf } from '~/modules/canvas/editor/permissions/pictureSources'
import { choosesOffered } from '~/modules/canvas/editor/permissions/replacing'
import { useOtherSources } from '~/modules/canvas/editor/panels/useOtherSources'
import { filmAt, filmFields, filmOf } from '~/modules/canvas/tools/films'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { probeVideoFromUrl } from '~/shared/drawing/media/probeVideo'
import { searchOn } from '~/shared/drawing/panels/mediaSearch'
import { Button } from '~/shared/ui/Button'
import { FilmPreview } from './FilmPreview'
import { FolderPictures } from './FolderPictures'
import { InspectorSection } from './InspectorSection'
import { ReplaceHint } from './ReplaceHint'
import { useElementChange } from './useElementChange'
import { useListedPictures } from './useListedPictures'

/** Another film in the place of this one, from wherever its template takes one. */
export function VideoSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design, storeMedia, updateAnywhere } = useCanvasEditor()
  const asked = useRef(0)
  const ids = elements.map(({ id }) => id)
  const { canChange } = useElementChange(elements, { videoSrc: undefined })
  const [panel] = useOtherSources('brand')
  const [element] = elements
  const source = element && pictureSourcesOf(design, element)
  const listed = useListedPictures(source?.sources.includes('specific') ? source.list : [])
  if (!element || !source || design.isReadOnly) return null
  const current = filmOf(element)
  const isLocked = !choosesOffered(design, element)
  async function put(address: string, storageKey?: string, title = element?.name): Promise<void> {
    const turn = (asked.current += 1)
    const film = filmAt(address)
    const { frame, duration } = film.url ? await probeVideoFromUrl(film.url, { withFrame: true }) : {}
    const still = frame && (await storeMedia(new File([frame], 'still.jpg', { type: frame.type })).catch(() => null))
    // Another one was chosen meanwhile.
    if (turn !== asked.current) return
    const poster = { thumbnailUrl: still?.url, thumbnailStorageKey: still?.storageKey }
    updateAnywhere(ids, filmFields(film.url, { ...film, ...poster, storageKey, duration, title }))
  }
  return (
    <InspectorSection title={t('film.title', 'Video')}>
      {source.sources.includes('any') && panel && (
        <Button
          size="sm"
          variant="soft"
          icon={RefreshCw}
          disabled={!canChange}
          onClick={() => searchOn(panel, { words: '', kind: 'videos' })}
        >
          {t('film.replace', 'Replace video')}
        </Button>
      )}
      {listed.length > 0 && (
        <fieldset className="grid min-w-0 grid-cols-2 gap-1.5" disabled={isLocked}>
          <legend className="pb-1.5 text-xs text-muted-foreground">
            {t('film.listed', 'Videos that the template offers')}
          </legend>
          {listed.map(({ picture, src, fields }, index) => (
            <button
              key={picture}
              type="button"
              aria-label={t('film.number', 'Video {{number}}', { number: index + 1 })}
              aria-pressed={current === picture}
              disabled={!src}
              onClick={() => void put(src, fields.imageStorageKey)}
              className="group/film relative aspect-video overflow-hidden rounded-sm bg-muted ring-1 ring-border disabled:opacity-50 aria-pressed:ring-2 aria-pressed:ring-primary"
            >
              {src && <FilmPreview src={src} />}
              <span className="absolute inset-0 flex items-center justify-center">
                <span className="flex size-6 items-center justify-center rounded-full bg-black/50 text-white group-aria-pressed/film:bg-primary">
                  {current === picture ? <Check size={14} aria-hidden /> : <RefreshCw size={12} aria-hidden />}
                </span>
              </span>
            </button>
          ))}
        </fieldset>
      )}
      {source.sources.includes('brand-assets') && (
        <FolderPictures
          isOfVideos
          folders={source.folders}
          current={current}
          disabled={isLocked}
          onPick={({ imageSrc, imageStorageKey }, name) => void put(imageSrc, imageStorageKey, name)}
        />
      )}
      <ReplaceHint element={element} />
    </InspectorSection>
  )
}
