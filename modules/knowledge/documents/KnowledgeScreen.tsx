import { useQuery } from '@tanstack/react-query'
import {
  ArrowLeft,
  Bot,
  Download,
  Ellipsis,
  Eye,
  EyeOff,
  FolderInput,
  FolderPlus,
  Library,
  Lock,
  Pencil,
  Plus,
  RotateCw,
  Sparkles,
  Trash2,
  Upload,
  UserPlus,
} from 'lucide-react'
import { type DragEvent, Suspense, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useSearchParams } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useCollectionSync } from '~/shared/live/useCollectionSync'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { useSettledText } from '~/shared/records/useSettledText'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { Page } from '~/shared/ui/Page'
import { Pagination } from '~/shared/ui/Pagination'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { Skeleton } from '~/shared/ui/Skeleton'
import { SplitButton } from '~/shared/ui/SplitButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { allDocuments } from './address'
import type { KnowledgeDocument } from './documents'
import { folderBotLinksQuery, folderDocumentsQuery, idOf, pageSize } from './documentsData'
import { DocumentTable } from './DocumentTable'
import { FolderList } from './FolderList'
import { MoveDialog } from './MoveDialog'
import { NameDialog } from './NameDialog'
import { RefusedFiles } from './RefusedFiles'
import { useDocumentChanges } from './useDocumentChanges'
import { useFolderChanges } from './useFolderChanges'
import { useFolders } from './useFolders'

const DocumentView = lazyPart(() => import('./DocumentView').then((file) => file.DocumentView))
const access = () => import('./access/DocumentAccessDialog')
const DocumentAccessDialog = lazyPart(() => access().then((file) => file.DocumentAccessDialog))
const FolderAccessDialog = lazyPart(() => import('./access/FolderAccessDialog').then((file) => file.FolderAccessDialog))

type Asked =
  | { what: 'new folder' | 'rename folder' | 'share folder' }
  | { what: 'rename' | 'access'; document: KnowledgeDocument }
  | { what: 'move'; documents: KnowledgeDocument[] }

function chooseFiles(onFiles: (files: File[]) => void): void {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', multiple: true })
  input.addEventListener('change', () => onFiles([...(input.files ?? [])]))
  input.click()
}

/** The documents of the company, in folders, and how far the AI knows them. */
export function KnowledgeScreen() {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const hasPanel = useMatchMedia('(min-width: 64rem)')
  const wanted = params.get('folder') ?? undefined
  const folderId = wanted === allDocuments ? undefined : wanted
  const openId = params.get('document') ?? undefined
  const page = Number(params.get('page')) || 1
  const search = params.get('search') ?? ''
  const change = (changes: Record<string, string | undefined>, replace = false) =>
    setParams(
      (before) => {
        for (const [name, value] of Object.entries(changes)) {
          if (value) before.set(name, value)
          else before.delete(name)
        }
        return before
      },
      { replace },
    )
  const searchField = useSettledText(search, (text) => change({ search: text.trim(), page: undefined }, true))

  const { folders, total, known, query: folderQuery } = useFolders()
  const { data: botLinks } = useQuery(folderBotLinksQuery(workspaceId))
  const bots = botLinks?.get(folderId ?? '') ?? []
  const folder = folders.find(({ id }) => id === folderId)
  const query = useQuery(folderDocumentsQuery(workspaceId, folderId, page, search))
  const { documents = [], totalCount = 0 } = query.data ?? {}
  const changes = useDocumentChanges()
  const folderChanges = useFolderChanges()
  const canAdd = query.data?.can_add ?? false
  const canMakeFolders = useModuleAccess().canAccess('knowledge', 'contribute')
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set())
  const chosen = documents.filter(({ id }) => selected.has(id))
  const [asked, setAsked] = useState<Asked>()
  const [isOver, setOver] = useState(false)
  const close = () => setAsked(undefined)
  useCollectionSync('documents', {
    onDelete: ({ entity_id }) => entity_id === openId && change({ document: undefined }, true),
  })

  const upload = (files: File[]) => void changes.upload(files, folderId ?? null)
  const mayDrop = ({ dataTransfer }: DragEvent) => canAdd && dataTransfer.types.includes('Files')
  const title = folder?.name ?? t('nav:knowledge', 'Knowledge')

  const menuOf = (document: KnowledgeDocument): MenuEntry[] => {
    const isInternal = document.metadata.visibility !== 'all'
    const download = {
      label: t('download', 'Download'),
      icon: Download,
      onSelect: () => void changes.download(document),
    }
    if (!document.can_edit) return [download]
    return [
      download,
      { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => setAsked({ what: 'rename', document }) },
      {
        label: t('moveTo', 'Move to…'),
        icon: FolderInput,
        onSelect: () => setAsked({ what: 'move', documents: [document] }),
      },
      document.can_manage && {
        label: t('access.menu', 'Who can open it'),
        icon: Lock,
        onSelect: () => setAsked({ what: 'access', document }),
      },
      isInternal
        ? {
            label: t('tree.makeVisible', 'Open to all AI tools'),
            icon: Eye,
            onSelect: () => void changes.setVisibility(document, 'all'),
          }
        : {
            label: t('tree.makeInternal', 'Keep internal only'),
            icon: EyeOff,
            onSelect: () => void changes.setVisibility(document, 'internal'),
          },
      document.entity_type === 'file' && {
        label: t('replaceFile', 'Replace file'),
        icon: Upload,
        onSelect: () => changes.replaceFile(document),
      },
      { label: t('readAgain', 'Read again'), icon: RotateCw, onSelect: () => void changes.readAgain(document) },
      'line',
      { label: t('remove', 'Remove'), icon: Trash2, danger: true, onSelect: () => void changes.remove([document]) },
    ]
  }

  const add = canAdd && (
    <>
      <SplitButton
        variant="primary"
        icon={Plus}
        onClick={() => chooseFiles(upload)}
        entries={[
          { label: t('addFiles', 'Upload files'), icon: Upload, onSelect: () => chooseFiles(upload) },
          { label: t('newFolder', 'New folder'), icon: FolderPlus, onSelect: () => setAsked({ what: 'new folder' }) },
        ]}
      >
        {t('add', 'Add')}
      </SplitButton>
      <FeatureParts place="knowledge add" recordId={folderId ?? ''} isQuiet />
    </>
  )
  const isChoosingFolder = !hasPanel && !wanted && !search && folders.length > 0
  const back = !hasPanel && wanted && (
    <Link
      to={folder?.parent_folder_id ? `?folder=${folder.parent_folder_id}` : '?'}
      aria-label={t('back', 'Back to the folders')}
      className="-ms-1 flex size-8 items-center justify-center rounded-md text-muted-foreground hover:bg-hover"
    >
      <ArrowLeft size={18} className="rtl:-scale-x-100" aria-hidden />
    </Link>
  )
  const isEmpty = query.data !== undefined && documents.length === 0 && !search

  return (
    <Page
      title={title}
      ground="sheet"
      scrolls={false}
      path={back}
      actions={
        <>
          {folder && canMakeFolders && (
            <>
              <DropdownMenu
                align="end"
                trigger={<IconButton icon={Ellipsis} label={t('folderMenu', 'This folder')} />}
                entries={[
                  {
                    label: t('newFolder', 'New folder'),
                    icon: FolderPlus,
                    onSelect: () => setAsked({ what: 'new folder' }),
                  },
                  { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => setAsked({ what: 'rename folder' }) },
                  'line',
                  {
                    label: t('common:delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () =>
                      void folderChanges.remove(folder).then((isGone) => isGone && change({ folder: undefined })),
                  },
                ]}
              />
              <Button icon={UserPlus} onClick={() => setAsked({ what: 'share folder' })}>
                {t('share', 'Share')}
              </Button>
            </>
          )}
          {query.data && !isEmpty && add}
        </>
      }
    >
      <FilterBar
        end={
          total > 0 && (
            <span className="hidden items-center gap-2 text-sm whitespace-nowrap text-muted-foreground sm:flex">
              {bots.length > 0 && (
                <>
                  <Bot size={16} aria-hidden />
                  {t('usedByBots', 'Used by {{names}}', { names: bots.map(({ botName }) => botName).join(', ') })}
                  <span className="mx-1 h-5 w-px bg-border" />
                </>
              )}
              <Sparkles size={16} className="text-purple-text" aria-hidden />
              {t('known', 'The AI knows {{known}} of {{total}} documents', { known, total })}
            </span>
          )
        }
      >
        <div className="w-52 shrink-0">
          <SearchField {...searchField} label={t('search', 'Search documents')} size="sm" />
        </div>
      </FilterBar>
      <RefusedFiles />
      {isChoosingFolder ? (
        <FolderList />
      ) : (
        // The button does the same for whoever cannot drop.
        // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
        <div
          onDragOver={(event) => {
            if (!mayDrop(event)) return
            event.preventDefault()
            setOver(true)
          }}
          onDragLeave={(event) => !event.currentTarget.contains(event.relatedTarget as Node | null) && setOver(false)}
          onDrop={(event) => {
            if (!mayDrop(event)) return
            event.preventDefault()
            setOver(false)
            upload([...event.dataTransfer.files])
          }}
          className={classes(
            'relative flex min-h-0 flex-1 flex-col',
            isOver && 'bg-primary-soft outline-2 -outline-offset-8 outline-primary outline-dashed',
          )}
        >
          {wanted && wanted !== allDocuments && !folder && folderQuery.isSuccess ? (
            <EmptyState
              icon={Library}
              title={t('folderGone', 'This folder is not here')}
              text={t('folderGoneText', 'It was deleted, or it is for others')}
              actions={<Button onClick={() => change({ folder: undefined })}>{t('toAll', 'Go to Knowledge')}</Button>}
            />
          ) : (
            <QueryView
              query={query}
              errorTitle={t('failed', 'The documents could not be loaded')}
              skeleton={<Skeleton rows={10} />}
            >
              {() =>
                documents.length === 0 ? (
                  <EmptyState
                    icon={Library}
                    title={search ? t('noMatch', 'No documents match') : t('empty', 'No documents here yet')}
                    text={
                      search || !canAdd
                        ? undefined
                        : t('use', 'Drop files here. Everybody, and the AI, then finds what stands in them.')
                    }
                    actions={
                      search ? (
                        <Button onClick={() => change({ search: undefined }, true)}>
                          {t('clearSearch', 'Clear search')}
                        </Button>
                      ) : (
                        add
                      )
                    }
                  />
                ) : (
                  <DocumentTable
                    documents={documents}
                    hrefOf={(document) => {
                      const next = new URLSearchParams(params)
                      next.set('document', idOf(document))
                      return `?${next}`
                    }}
                    changes={changes}
                    selection={
                      documents.some(({ can_edit }) => can_edit) ? { ids: selected, onChange: setSelected } : undefined
                    }
                    menuOf={menuOf}
                  />
                )
              }
            </QueryView>
          )}
          {totalCount > 0 && (
            <Pagination
              first={(page - 1) * pageSize}
              count={documents.length}
              total={totalCount}
              hasMore={page * pageSize < totalCount}
              onPage={(step) => change({ page: String(page + step) })}
            />
          )}
        </div>
      )}
      {chosen.length > 0 && (
        <SelectionBar
          count={chosen.length}
          onClear={() => setSelected(new Set())}
          actions={[
            {
              label: t('move', 'Move'),
              icon: FolderInput,
              onSelect: () => setAsked({ what: 'move', documents: chosen }),
            },
            {
              label: t('remove', 'Remove'),
              icon: Trash2,
              danger: true,
              onSelect: () => void changes.remove(chosen).then((isDone) => isDone && setSelected(new Set())),
            },
          ]}
        />
      )}
      {openId && (
        <Suspense fallback={null}>
          <DocumentView
            id={openId}
            documents={documents}
            changes={changes}
            menuOf={menuOf}
            onOpen={(id) => change({ document: id }, true)}
            onClose={() => change({ document: undefined }, true)}
          />
        </Suspense>
      )}
      {asked?.what === 'new folder' && (
        <NameDialog
          title={t('newFolder', 'New folder')}
          action={t('createFolder', 'Create folder')}
          onSave={(name) => folderChanges.create(name, folderId ?? null)}
          onClose={close}
        />
      )}
      {asked?.what === 'rename folder' && folder && (
        <NameDialog
          title={t('renameFolder', 'Rename folder')}
          action={t('rename', 'Rename')}
          name={folder.name}
          onSave={(name) => folderChanges.rename(folder, name)}
          onClose={close}
        />
      )}
      {asked?.what === 'rename' && (
        <NameDialog
          title={t('renameDocument', 'Rename document')}
          action={t('rename', 'Rename')}
          name={asked.document.name}
          onSave={(name) => changes.rename(asked.document, name)}
          onClose={close}
        />
      )}
      {asked?.what === 'move' && (
        <MoveDialog
          count={asked.documents.length}
          onMove={(to) => void changes.move(asked.documents, to).then(() => setSelected(new Set()))}
          onClose={close}
        />
      )}
      <Suspense>
        {asked?.what === 'access' && <DocumentAccessDialog document={asked.document} onClose={close} />}
        {asked?.what === 'share folder' && folder && <FolderAccessDialog folder={folder} onClose={close} />}
      </Suspense>
    </Page>
  )
}
