import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { Download, Folder, Images, Pencil, Plus, Trash2, Upload } from 'lucide-react'
import { useState } from 'react'
import { downloadBrandFiles } from '~/modules/brand/services/downloads'
import { fileClasses, formatsOf } from '~/modules/brand/services/fileClasses'
import { TilesSkeleton } from '~/modules/files/services/TilesSkeleton'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { assetsQuery, foldersQuery } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace, useDeletePersonalAsset, useMovePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { chooseFiles } from '~/shared/files/chooseFile'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import type { PersonalClass } from './personalClasses'
import { PersonalFileDialog } from './PersonalFileDialog'
import { PersonalFolders } from './PersonalFolders'
import { PersonalTile } from './PersonalTile'
import { PersonalTextDialog } from './PersonalTextDialog'
import { usePersonalPictures } from './usePersonalPictures'
import { usePersonalUpload } from '~/modules/brand/services/usePersonalUpload'

type Props = { assetClass: PersonalClass; folderId: string | null }

/** A person's own things of one class, in their folders. */
export function PersonalFiles({ assetClass, folderId }: Props) {
  const { t } = useTranslation('brand')
  const place = useAssetPlace()
  const query = useInfiniteQuery({
    ...assetsQuery('personal', place, assetClass, folderId ?? 'root'),
    select: ({ pages }) => pages.flatMap(({ data }) => data),
  })
  const { data: folders = [] } = useQuery(foldersQuery('personal', place))
  const pictureOf = usePersonalPictures(query.data ?? [])
  const upload = usePersonalUpload(assetClass, folderId)
  const move = useMovePersonalAsset({ failureTitle: t('personal.notMoved', 'This could not be moved') })
  const remove = useDeletePersonalAsset({ failureTitle: t('personal.notDeleted', 'This could not be deleted') })
  const [isOver, setOver] = useState(false)
  const [isWriting, setWriting] = useState(false)
  const [opened, setOpened] = useState<BrandAssetRow>()
  const isText = assetClass === 'text'
  const add = isText ? (
    <Button variant="primary" icon={Plus} onClick={() => setWriting(true)}>
      {t('texts.new', 'New text')}
    </Button>
  ) : (
    <Button variant="primary" icon={Upload} onClick={() => chooseFiles(fileClasses[assetClass]?.accept ?? '', upload)}>
      {t('personal.upload', 'Upload')}
    </Button>
  )
  const askToDelete = async ({ id, name }: BrandAssetRow) => {
    const question = {
      title: t('personal.deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('personal.deleteText', 'Designs that show it keep it.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    if (await askToConfirm(question)) remove.mutate(id)
  }
  const menuOf = (asset: BrandAssetRow) => [
    { label: t('personal.rename', 'Rename'), icon: Pencil, onSelect: () => setOpened(asset) },
    !isText && {
      label: t('download', 'Download'),
      icon: Download,
      onSelect: () => void downloadBrandFiles([asset]),
    },
    {
      label: t('moveTo', 'Move to…'),
      icon: Folder,
      entries: [
        {
          label: t('personal.noFolder', 'No folder'),
          checked: !asset.folder_id,
          onSelect: () => move.mutate({ id: asset.id, folderId: null }),
        },
        ...folders.map(({ id, name }) => ({
          label: name,
          checked: asset.folder_id === id,
          onSelect: () => move.mutate({ id: asset.id, folderId: id }),
        })),
      ],
    },
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete(asset) },
  ]
  return (
    // The button does the same for whoever cannot drop.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
    <div
      onDragOver={(event) => {
        if (isText || !event.dataTransfer.types.includes('Files')) return
        event.preventDefault()
        setOver(true)
      }}
      onDragLeave={(event) => !event.currentTarget.contains(event.relatedTarget as Node | null) && setOver(false)}
      onDrop={(event) => {
        setOver(false)
        if (isText || event.dataTransfer.files.length === 0) return
        event.preventDefault()
        upload([...event.dataTransfer.files])
      }}
      className={classes(
        'min-h-96 rounded-md',
        isOver && 'bg-primary-soft outline-2 outline-offset-4 outline-primary outline-dashed',
      )}
    >
      <div className="mb-5 flex flex-wrap items-center gap-2">
        <PersonalFolders {...{ assetClass, folderId, folders }} />
        <span className="flex-1" />
        {Boolean(query.data?.length) && add}
      </div>
      <QueryView
        query={query}
        errorTitle={t('files.failed', 'The files could not be loaded')}
        skeleton={<TilesSkeleton />}
        empty={
          <EmptyState
            icon={Images}
            title={isText ? t('personal.noTexts', 'No texts here yet') : t('files.empty', 'No files here yet')}
            text={
              isText
                ? undefined
                : t('files.dropHere', 'Drop files here: {{formats}}', { formats: formatsOf(assetClass) })
            }
            actions={add}
          />
        }
      >
        {(assets) => (
          <>
            <ul className="grid grid-cols-[repeat(auto-fill,minmax(160px,1fr))] gap-x-4 gap-y-6">
              {assets.map((asset) => (
                <PersonalTile
                  key={asset.id}
                  asset={asset}
                  picture={pictureOf(asset)}
                  menu={menuOf(asset)}
                  onOpen={() => setOpened(asset)}
                />
              ))}
            </ul>
            {query.hasNextPage && (
              <Button variant="ghost" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
                {t('personal.more', 'Show more')}
              </Button>
            )}
          </>
        )}
      </QueryView>
      {opened && !isText && <PersonalFileDialog asset={opened} onClose={() => setOpened(undefined)} />}
      {isText && (isWriting || opened) && (
        <PersonalTextDialog
          asset={opened}
          folderId={folderId}
          onClose={() => {
            setWriting(false)
            setOpened(undefined)
          }}
        />
      )}
    </div>
  )
}
