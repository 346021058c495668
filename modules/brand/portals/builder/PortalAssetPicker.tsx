import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { ArrowLeft, Check, FileText, Folder, SearchX, Upload } from 'lucide-react'
import { useState } from 'react'
import { useLibraryRights } from '~/modules/files/services/useLibraryRights'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { referencesOf, type PortalBlock, type PortalReference } from '~/packages/core/portals/portal'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSettled } from '~/shared/ui/useSettled'
import { PaletteStripes } from '~/modules/brand/portals/page/PaletteStripes'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Tabs } from '~/shared/ui/Tabs'
import { TileTick } from '~/shared/ui/TileTick'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { blockKindOf, type PickerSource } from './blockKinds'
import { findPickerItems, type PickerItem } from './pickerItems'
import { usePortalEditor } from './portalEditor'
import { usePickerUpload } from './usePickerUpload'

type Opened = { id: string; name: string }

function useSourceNames(): Record<PickerSource, string> {
  const { t } = useTranslation('portals')
  return {
    files: t('picker.files', 'Files'),
    brand: t('picker.brand', 'Brand hub'),
    collections: t('picker.collections', 'Collections'),
    templates: t('picker.templates', 'Templates'),
    templateCollections: t('picker.templateCollections', 'Template collections'),
    products: t('picker.products', 'Products'),
  }
}

/** Chooses what a block shows: single things, or whole folders with all that lies in them. */
export function PortalAssetPicker({ block, onClose }: { block: PortalBlock; onClose: () => void }) {
  const { t } = useTranslation('portals')
  const { chooseItems } = usePortalEditor()
  const workspaceId = useWorkspaceId()
  const names = useSourceNames()
  const { sources = [], fileType, most = Infinity } = blockKindOf(block.block_type) ?? {}
  const [source, setSource] = useState<PickerSource>(sources[0] ?? 'files')
  const [path, setPath] = useState<Opened[]>([])
  const [typed, setTyped] = useState('')
  const [chosen, setChosen] = useState(() => referencesOf(block))
  const search = useSettled(typed.trim(), 250)
  const folderId = path.at(-1)?.id ?? null
  const query = useQuery({
    queryKey: ['portal-picker', workspaceId, source, folderId, search, fileType],
    queryFn: ({ signal }) => findPickerItems[source]({ workspaceId, folderId, search, fileType, signal }),
    placeholderData: keepPreviousData,
  })
  const pictures = useThumbnails(query.data?.flatMap(({ thumbKey }) => thumbKey ?? []) ?? [])
  const upload = usePickerUpload(folderId, (references) => {
    setChosen((before) =>
      most === 1
        ? references.slice(-1)
        : [...before.filter(({ id }) => !references.some((one) => one.id === id)), ...references],
    )
    return query.refetch()
  })
  const mayUpload = useLibraryRights()({ folder_id: folderId }).canEdit && source === 'files' && !search
  const uploadButton = mayUpload && (
    <Button
      icon={Upload}
      loading={upload.isPending}
      onClick={() => chooseFiles(fileType ? `${fileType}/*` : '', upload.mutate)}
    >
      {t('picker.upload', 'Upload')}
    </Button>
  )
  const isChosen = ({ id }: PortalReference) => chosen.some((one) => one.id === id)
  const toggle = (reference: PortalReference) =>
    setChosen(
      isChosen(reference)
        ? chosen.filter(({ id }) => id !== reference.id)
        : most === 1
          ? [reference]
          : [...chosen, reference],
    )
  const open = (item: PickerItem) => {
    setPath([...path, { id: item.reference.id, name: item.name }])
    setTyped('')
  }
  const choose = () => {
    chooseItems(block, chosen)
    onClose()
  }
  return (
    <Dialog
      size="xl"
      title={t('picker.title', 'Choose content')}
      onClose={onClose}
      action={{ label: t('picker.choose', 'Choose'), onClick: choose }}
      footer={
        <span className="tnum text-sm text-muted-foreground">
          {t('navigator.count', '{{count}} chosen', { count: chosen.length })}
        </span>
      }
    >
      <div className="flex h-[60dvh] flex-col gap-4">
        {sources.length > 1 && (
          <Tabs
            label={t('picker.from', 'Where from')}
            tabs={sources.map((value) => ({ value, label: names[value] }))}
            value={source}
            onChange={(next) => {
              setSource(next)
              setPath([])
            }}
          />
        )}
        <div className="flex items-center gap-3">
          {path.length > 0 && (
            <Button icon={ArrowLeft} variant="ghost" onClick={() => setPath(path.slice(0, -1))}>
              {path.at(-1)?.name}
            </Button>
          )}
          <div className="min-w-0 flex-1">
            <SearchField label={t('picker.search', 'Search by name')} value={typed} onChange={setTyped} />
          </div>
          {query.data?.length !== 0 && uploadButton}
        </div>
        <div className="-mx-1 min-h-0 flex-1 overflow-y-auto px-1">
          <QueryView
            query={query}
            size="panel"
            errorTitle={t('picker.failed', 'The list could not be loaded')}
            empty={
              <EmptyState
                size="panel"
                icon={SearchX}
                title={search ? t('picker.noneFound', 'Nothing has this name') : t('picker.none', 'Nothing here yet')}
                actions={uploadButton}
              />
            }
          >
            {(items) => (
              <ul className="grid grid-cols-[repeat(auto-fill,minmax(128px,1fr))] gap-3 py-1">
                {items.map((item) => (
                  <PickerTile
                    key={item.reference.id}
                    item={item}
                    picture={pictures[item.thumbKey ?? ''] ?? resolveMediaSrc(item.picture ?? '')}
                    isChosen={isChosen(item.reference)}
                    isSingle={most === 1}
                    onToggle={() => toggle(item.reference)}
                    onOpen={() => open(item)}
                  />
                ))}
              </ul>
            )}
          </QueryView>
        </div>
      </div>
    </Dialog>
  )
}

type TileProps = {
  item: PickerItem
  picture: string
  isChosen: boolean
  isSingle: boolean
  onToggle: () => void
  onOpen: () => void
}

/** A click chooses a thing, and opens a folder, which has a tick of its own. */
function PickerTile({ item, picture, isChosen, isSingle, onToggle, onOpen }: TileProps) {
  const { t } = useTranslation('portals')
  const { name, isFolder, note } = item
  const isTouched = useMatchMedia('(pointer: coarse)')
  return (
    <li className="group/tile relative min-w-0">
      <button
        type="button"
        title={name}
        aria-pressed={isFolder ? undefined : isChosen}
        onClick={isFolder ? onOpen : onToggle}
        className={classes(
          'w-full rounded-md p-1 text-start ring-1 hover:ring-2 hover:ring-primary',
          isChosen ? 'bg-primary-soft ring-2 ring-primary' : 'ring-border',
        )}
      >
        <span className="flex aspect-4/3 items-center justify-center overflow-hidden rounded-sm bg-muted text-muted-foreground">
          {isFolder ? (
            <Folder size={32} aria-hidden />
          ) : item.colors ? (
            <PaletteStripes colors={item.colors} isSmall />
          ) : picture ? (
            <img src={picture} alt="" loading="lazy" className="size-full object-cover" />
          ) : (
            <FileText size={28} aria-hidden />
          )}
        </span>
        <span className="mt-1 block truncate px-1 text-sm">{name}</span>
        <span className="block h-4 truncate px-1 text-xs text-muted-foreground">{note}</span>
      </button>
      {isFolder && !isSingle ? (
        <span className="absolute end-2.5 top-2.5 flex">
          <TileTick
            label={t('picker.wholeFolder', 'All of {{name}}', { name })}
            isChosen={isChosen}
            isChoosing={isTouched}
            onToggle={onToggle}
          />
        </span>
      ) : (
        isChosen && (
          <span
            aria-hidden
            className="absolute end-2.5 top-2.5 flex size-4 items-center justify-center rounded-xs bg-primary text-primary-foreground"
          >
            <Check size={12} strokeWidth={2.5} />
          </span>
        )
      )}
    </li>
  )
}
