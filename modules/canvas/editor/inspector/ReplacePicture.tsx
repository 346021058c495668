import { ImageUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { pictureSourcesOf } from '~/modules/canvas/editor/permissions/pictureSources'
import { choosesOffered, ofFormerPicture } from '~/modules/canvas/editor/permissions/replacing'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { parseReplacementSource } from '~/packages/core/templates/rules/replacementSource'
import { Button } from '~/shared/ui/Button'
import { FolderPictures } from './FolderPictures'
import { ReplaceHint } from './ReplaceHint'
import { useElementChange } from './useElementChange'
import { useFillWithPicture } from './useFillWithPicture'
import { useListedPictures } from './useListedPictures'

const noSource = parseReplacementSource(undefined)

/** Another picture in the place of this one, from wherever its template takes one. */
export function ReplacePicture({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design, updateAnywhere } = useCanvasEditor()
  const { canChange } = useElementChange(elements, { imageSrc: undefined })
  const choose = useFillWithPicture(elements)
  const [element] = elements
  const isLocked = !element || !choosesOffered(design, element)
  const change = (fields: ElementPatch) => {
    const ids = elements.filter((one) => choosesOffered(design, one)).map(({ id }) => id)
    updateAnywhere(ids, { ...ofFormerPicture, ...fields })
  }
  const { sources, list, folders } = element ? pictureSourcesOf(design, element) : noSource
  const listed = useListedPictures(sources.includes('specific') ? list : [])
  if (!element) return null
  const current = element.imageStorageKey ?? element.imageSrc
  return (
    <>
      {sources.includes('any') && (
        <Button size="sm" variant="soft" icon={ImageUp} disabled={!canChange} onClick={choose}>
          {current ? t('picture.replace', 'Replace image') : t('picture.add', 'Add image')}
        </Button>
      )}
      {listed.length > 0 && (
        <fieldset className="grid min-w-0 grid-cols-4 gap-1.5" disabled={isLocked}>
          <legend className="pb-1.5 text-xs text-muted-foreground">
            {t('picture.listed', 'Images that the template offers')}
          </legend>
          {listed.map(({ picture, src, fields }, index) => (
            <button
              key={picture}
              type="button"
              aria-label={t('picture.number', 'Image {{number}}', { number: index + 1 })}
              aria-pressed={current === picture}
              disabled={!src}
              onClick={() => change(fields)}
              className="aspect-square overflow-hidden rounded-sm bg-muted ring-1 ring-border disabled:opacity-50 aria-pressed:ring-2 aria-pressed:ring-primary"
            >
              {src && <img src={src} alt="" loading="lazy" className="size-full object-cover" />}
            </button>
          ))}
        </fieldset>
      )}
      {sources.includes('brand-assets') && (
        <FolderPictures folders={folders} current={current} disabled={isLocked} onPick={change} />
      )}
      <ReplaceHint element={element} />
    </>
  )
}
