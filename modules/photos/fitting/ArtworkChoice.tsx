import { useMutation, useQuery } from '@tanstack/react-query'
import { PenTool, SearchX } from 'lucide-react'
import { useState } from 'react'
import { ProjectPicture } from '~/modules/create/services/projects/ProjectPicture'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import type { Artwork } from '~/modules/photos/model/fitted'
import { pictureTypes, readPicture } from '~/modules/photos/pixels/readPicture'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useSettledText } from '~/shared/records/useSettledText'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FileDrop } from '~/shared/ui/FileDrop'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Tabs } from '~/shared/ui/Tabs'
import { designsToFitQuery, takeDesign } from './artworkData'

type Props = { onChoose: (artwork: Artwork) => void }

function Designs({ onChoose }: Props) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const { id: own, workspaceId } = photo
  const [search, setSearch] = useState('')
  const typing = useSettledText(search, setSearch)
  const words = search.trim()
  const query = useQuery(designsToFitQuery(workspaceId, words))
  const take = useMutation({
    mutationFn: (id: string) => takeDesign(id, workspaceId),
    onSuccess: onChoose,
    meta: { failureTitle: t('fitting.notTaken', 'The design could not be drawn') },
  })
  const found = query.data?.filter(({ id }) => id !== own)
  return (
    <div className="grid gap-2">
      {(words || (found?.length ?? 0) > 6) && (
        <SearchField size="sm" label={t('fitting.search', 'Search designs')} {...typing} />
      )}
      <QueryView
        query={{ ...query, data: found }}
        size="panel"
        errorTitle={t('fitting.designsFailed', 'The designs could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={words ? SearchX : PenTool}
            title={words ? t('fitting.noneFound', 'No designs match') : t('fitting.noDesigns', 'No designs yet')}
            text={words ? undefined : t('fitting.noDesignsText', 'Take an image from your files instead')}
          />
        }
      >
        {(designs) => (
          <ul className="-mx-1 grid grid-cols-2">
            {designs.map(({ id, name, ...design }) => (
              <li key={id} className="p-1">
                <button
                  type="button"
                  disabled={take.isPending}
                  onClick={() => take.mutate(id)}
                  className={classes(
                    'grid w-full gap-1 rounded-md text-start text-xs',
                    take.isPending && take.variables === id && 'animate-skeleton',
                  )}
                >
                  <span className="aspect-4/3 overflow-hidden rounded-md border hover:ring-2 hover:ring-primary">
                    <ProjectPicture id={id} {...design} />
                  </span>
                  <span className="truncate">{name}</span>
                </button>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </div>
  )
}

/** What can be laid on a surface: designs of the workspace, its pictures, or a file. */
export function ArtworkChoice({ onChoose }: Props) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const hasLibrary = useModuleAccess().canAccess('assets', 'view')
  const [source, setSource] = useState<'designs' | 'files' | 'device'>('designs')
  const take = useMutation({
    mutationFn: async (file: File) => {
      const picture = await readPicture(file, photo.workspaceId)
      if (!picture)
        throw new Error(t('notRead', '{{name}} is not an image that can be opened here', { name: file.name }))
      return picture
    },
    onSuccess: onChoose,
  })
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-3">
      <Tabs
        variant="segmented"
        label={t('fitting.source', 'Where the design comes from')}
        value={source}
        onChange={setSource}
        tabs={[
          { value: 'designs', label: t('fitting.designs', 'Designs') },
          ...(hasLibrary ? [{ value: 'files' as const, label: t('editor:images.files', 'Files') }] : []),
          { value: 'device', label: t('fitting.device', 'Device') },
        ]}
      />
      {source === 'designs' && <Designs onChoose={onChoose} />}
      {source === 'files' && <LibraryPictures onChoose={(file) => take.mutateAsync(file).then(() => undefined)} />}
      {source === 'device' && (
        <FileDrop
          label={t('editor:images.fromDevice', 'From this device')}
          hideLabel
          accept={pictureTypes}
          onFiles={([file]) => file && take.mutate(file)}
        />
      )}
    </div>
  )
}
