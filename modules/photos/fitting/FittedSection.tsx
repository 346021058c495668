import { useMutation, useQueries } from '@tanstack/react-query'
import { section, sectionHeading } from '~/modules/photos/inspector/section'
import { type Artwork, artworksOf, type Fitted } from '~/modules/photos/model/fitted'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { designVersionQuery, takeDesign } from './artworkData'
import { ArtworkTile } from './ArtworkTile'
import { editFitted, renewFitted } from './fittingCommands'

type Props = { layer: PhotoLayer; fitted: Fitted; isOff: boolean }

/** What a fitted layer shows, how to lay it anew, and whether its design has changed since. */
export function FittedSection({ layer, fitted, isOff }: Props) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const artworks = artworksOf(fitted)
  const [first] = artworks
  const names = [...new Set(artworks.map(({ name }) => name))].join(', ')
  const designs = new Map(artworks.flatMap(({ design }) => (design ? [[design.id, design.version] as const] : [])))
  const versions = useQueries({ queries: [...designs.keys()].map((id) => ({ ...designVersionQuery(id) })) })
  const changed = [...designs].flatMap(([id, version], at) => {
    const { data } = versions[at] ?? {}
    // The answer may be older than what was just taken.
    return data?.version && data.version > (version ?? 0) ? [id] : []
  })
  const update = useMutation({
    mutationFn: async () => {
      const taken = await Promise.all(changed.map((id) => takeDesign(id, editor.photo.workspaceId)))
      const renewed = (old: Artwork): Artwork => {
        const next = taken.find(({ design }) => design?.id === old.design?.id)
        // It keeps its size and place on a face.
        return { ...old, ...next }
      }
      const faces = Object.fromEntries(Object.entries(fitted.faces).map(([name, face]) => [name, renewed(face)]))
      await renewFitted(editor, layer.id, { ...fitted, faces, artwork: fitted.artwork && renewed(fitted.artwork) })
    },
    meta: { failureTitle: t('fitting.notUpdated', 'The design could not be updated') },
  })
  return (
    <div data-section="fitted" className={section}>
      <h2 className={sectionHeading}>{t('fitting.fitted', 'Fitted design')}</h2>
      <div className="flex items-center gap-2">
        {first && <ArtworkTile src={first.src} />}
        <span className="min-w-0 flex-1 truncate text-sm">{names}</span>
        <Button size="sm" variant="secondary" disabled={isOff} onClick={() => editFitted(editor, layer)}>
          {t('fitting.edit', 'Edit')}
        </Button>
      </div>
      {changed.length > 0 && (
        <div className="flex items-center gap-2 rounded-md bg-blue-soft px-3 py-2 text-sm text-blue-text">
          <span className="min-w-0 flex-1">{t('fitting.changed', 'The design has changed since')}</span>
          <Button size="sm" disabled={isOff} loading={update.isPending} onClick={() => update.mutate()}>
            {t('fitting.update', 'Update')}
          </Button>
        </div>
      )}
    </div>
  )
}
