/*
 * Shows the texts that a person keeps for reuse, and adds them to the design or puts them in the
 * place of the chosen text. Without an account there is only the way to sign in. Where the
 * template names the texts that may stand in the chosen place, those are shown instead of the
 * library. Otherwise TextLibrary switches between two sources, the pages of one folder and the
 * results of a search, and everything below the search field follows the source in use. The open
 * folder, the edited text and the search are state of TextLibrary; the rows and the form only call
 * back into it.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { ArrowLeft, FolderPlus, Pencil, Plus, Trash2, Type } from 'lucide-react'
import { useState } from 'react'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { assetsQuery, foldersQuery, searchQuery, wordsOf } from '~/shared/brand/assets/brandAssets'
import type { AssetFolder, BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace, useDeletePersonalAsset, useMovePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { AssetSignInGate } from '~/shared/drawing/panels/AssetSignInGate'
import { carry } from '~/shared/drawing/panels/carrying'
import { useEditorAdapter } from '~/shared/drawing/panels/editorAdapter'
import { FolderRow } from '~/shared/drawing/panels/FolderRow'
import { folderRows } from '~/shared/drawing/panels/folderRows'
import { NewFolderDialog } from '~/shared/drawing/panels/NewFolderDialog'
import { ReadOn } from '~/shared/drawing/panels/ReadOn'
import { useSettledText } from '~/shared/records/useSettledText'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { SearchField } from '~/shared/ui/SearchField'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextForm } from './TextForm'
import { TextRow } from './TextRow'
import { type OfferedText, useReplaceableText } from './useReplaceableText'

/** What the template of the design lets stand in the place of the chosen text. */
function OfferedTexts({ texts, onChoose }: { texts: OfferedText[]; onChoose: (text: OfferedText) => void }) {
  const { t } = useTranslation('editor')
  return (
    <section>
      <h3 className="pb-2 text-xs font-medium text-muted-foreground">
        {t('textLibrary.offered', 'Texts that the template allows here')}
      </h3>
      {texts.length === 0 && (
        <p className="text-sm text-muted-foreground">{t('textLibrary.noneOffered', 'There is none to choose from')}</p>
      )}
      <ul className="grid gap-1.5">
        {texts.map((text) => (
          <li key={text.key}>
            <button
              type="button"
              onClick={() => onChoose(text)}
              className="grid w-full gap-0.5 rounded-md border bg-card px-3 py-2 text-start hover:bg-hover"
            >
              {text.name && <span className="truncate text-xs text-muted-foreground">{text.name}</span>}
              <span className="line-clamp-3 text-sm whitespace-pre-line">{text.words}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}

/** What else can be done with a kept text. */
function useTextEntries(folders: AssetFolder[], onEdit: (asset: BrandAssetRow) => void) {
  // Both mutations are made once here and shared by all rows, while the function that is returned
  // builds the menu of one row.
  const { t } = useTranslation('editor')
  const move = useMovePersonalAsset({ failureTitle: t('textLibrary.notMoved', 'The text could not be moved') })
  const remove = useDeletePersonalAsset({ failureTitle: t('textLibrary.notDeleted', 'The text could not be deleted') })
  // Deletes after a confirmed question only. As with moving, a failure is told under the title
  // given to the mutation above.
  async function askToDelete({ id, name }: BrandAssetRow): Promise<void> {
    const title = t('textLibrary.deleteTitle', 'Delete “{{name}}” from your texts?', { name })
    const text = t('assets.deleteText', 'Designs that show it keep it.')
    if (await askToConfirm({ title, text, action: t('reuse.delete', 'Delete'), danger: true })) remove.mutate(id)
  }
  // Without folders the second entry is the value false and stays in the list, so menus have to
  // skip such entries. The tick follows folder_id of the row and therefore moves once the list
  // brings the changed row.
  return (asset: BrandAssetRow): MenuEntry[] => [
    { label: t('textLibrary.edit', 'Edit'), icon: Pencil, onSelect: () => onEdit(asset) },
    folders.length > 0 && {
      label: t('assets.moveTo', 'Move to'),
      icon: FolderPlus,
      entries: [
        {
          label: t('assets.noFolder', 'No folder'),
          checked: asset.folder_id === null,
          // Null takes the text out of its folder; leaving the field out would not say so.
          onSelect: () => move.mutate({ id: asset.id, folderId: null }),
        },
        ...folders.map(({ id, name }) => ({
          label: name,
          checked: asset.folder_id === id,
          onSelect: () => move.mutate({ id: asset.id, folderId: id }),
        })),
      ],
    },
    'line',
    { label: t('reuse.delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete(asset) },
  ]
}

/** Texts that a person uses again and again, in their folders. */
function TextLibrary() {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const place = useAssetPlace()
  // Undefined unless exactly one text is chosen that may be changed. The texts can then still be
  // added, but not put in its place.
  const target = useReplaceableText()
  const [search, setSearch] = useState('')
  const words = search.trim()
  // Holds what the search field is given. The queries hang on the search state, which changes only
  // when this hook calls setSearch.
  const typing = useSettledText(search, setSearch)
  // Undefined stands for the top level. The query of the texts is then given the word root
  // instead.
  const [folderId, setFolderId] = useState<string>()
  const [isNaming, setNaming] = useState(false)
  // Three states: no form, a form for a new text, or a form for the row that is held here.
  const [edited, setEdited] = useState<BrandAssetRow | 'new'>()
  // Not switched off during a search, so the pages read so far are there again when the field is
  // emptied.
  const list = useInfiniteQuery(assetsQuery('personal', place, 'text', folderId ?? 'root'))
  const found = useQuery(searchQuery('personal', place, words, 'text'))
  const { data: folders = [] } = useQuery(foldersQuery('personal', place, 'text'))
  const entriesOf = useTextEntries(folders, setEdited)
  // Has to stay below all hooks, since their number must not change between renders. An empty list
  // counts as offered too: where the template names texts of the brand and none is found, the
  // person's own library stays closed.
  if (target?.offered) {
    return <OfferedTexts texts={target.offered} onChoose={(text) => target.replace(text.words, text.source)} />
  }
  // The rows, the skeleton, the error and its retry all have to come from the same source, so it
  // is chosen once here.
  const query = words ? found : list
  // A search gives one plain list, while the folder comes in pages that are joined in order.
  // Either is empty until its data is there.
  const all = words ? (found.data ?? []) : (list.data?.pages.flatMap(({ data }) => data) ?? [])
  // Without a chosen text there is nothing to fit, so all of them stay; a false from fits is kept
  // as false. The unfiltered list is still needed below: three texts of which none fits is another
  // message than no texts at all.
  const texts = all.filter((asset) => target?.fits(wordsOf(asset)) ?? true)
  // Undefined at the top level, and also while the folders are still loading.
  const folder = folders.find(({ id }) => id === folderId)
  // A search is not given a folder, so folders are neither listed nor opened while there are
  // words.
  const rows = words ? [] : folderRows(folders, folderId, 'text')
  const newWords = t('textLibrary.new', 'New text')
  // The message about emptiness waits for a successful query. At the top level it stays away while
  // there are folders to open, but inside a folder it shows even beside further folders. ReadOn
  // gets the number of pages as its key: when the second page arrives it changes from 1 to 2 and
  // is mounted anew, so that being seen can ask for the third. After a failed page it is taken
  // away, which keeps it from asking again and again; the retry of the error remains.
  return (
    <>
      <div className="flex items-center gap-1 pb-3">
        <div className="min-w-0 flex-1">
          <SearchField size="sm" label={t('textLibrary.search', 'Search your texts')} {...typing} />
        </div>
        <IconButton
          size="sm"
          icon={FolderPlus}
          label={t('assets.newFolderTitle', 'New Folder')}
          onClick={() => setNaming(true)}
        />
        <IconButton size="sm" icon={Plus} label={newWords} onClick={() => setEdited('new')} />
      </div>
      {edited && (
        <TextForm
          key={edited === 'new' ? edited : edited.id}
          asset={edited === 'new' ? undefined : edited}
          firstWords={target?.words}
          folderId={folderId}
          onClose={() => setEdited(undefined)}
        />
      )}
      {folder && !words && (
        <div className="-ms-1 flex items-center gap-1 pb-2">
          <IconButton
            size="sm"
            icon={ArrowLeft}
            label={t('assets.backToFolders', 'Back')}
            onClick={() => setFolderId(folder.parent_id ?? undefined)}
          />
          <h3 className="min-w-0 flex-1 truncate text-sm font-medium">{folder.name}</h3>
        </div>
      )}
      {rows.length > 0 && (
        <div className="-mx-1 pb-3">
          {rows.map(({ id, name, item_count }) => (
            <FolderRow key={id} folder={{ name, itemCount: item_count }} onClick={() => setFolderId(id)} />
          ))}
        </div>
      )}
      <ul className="grid gap-1.5">
        {texts.map((asset) => {
          // The same words are shown, added, dragged and put in place. Dragging differs from a
          // click only in handing on the place where the text is dropped. Without a target
          // onReplace is undefined, and the row then offers no replacing.
          const own = wordsOf(asset)
          return (
            <li key={asset.id}>
              <TextRow
                name={asset.name}
                words={own}
                entries={entriesOf(asset)}
                onAdd={() => adapter.addText(own)}
                onReplace={target && (() => target.replace(own))}
                onDrag={(event) => carry(event, (at) => adapter.addText(own, { place: at }))}
              />
            </li>
          )
        })}
      </ul>
      {query.isLoading && <Skeleton rows={4} size="panel" />}
      {query.isError && (
        <ErrorState
          size="panel"
          title={t('canvasError.failedToLoadSection', 'Failed to load {{section}}', {
            section: t('texts.mine', 'Mine'),
          })}
          onRetry={() => void query.refetch()}
        />
      )}
      {query.isSuccess && texts.length === 0 && (rows.length === 0 || folder) && !edited && (
        <EmptyState
          size="panel"
          icon={Type}
          title={
            all.length > 0
              ? t('textLibrary.noneFits', 'None of your texts fits here')
              : words
                ? t('textLibrary.nothingFound', 'None of your texts says “{{words}}”', { words })
                : folder
                  ? t('textLibrary.noTextInFolder', 'No text in this folder')
                  : t('textLibrary.none', 'No texts yet')
          }
          text={words || folder ? undefined : t('textLibrary.hint', 'Keep texts here that you use again and again')}
          actions={
            !words && (
              <Button size="sm" icon={Plus} onClick={() => setEdited('new')}>
                {newWords}
              </Button>
            )
          }
        />
      )}
      {!words && list.hasNextPage && !list.isFetchNextPageError && (
        <ReadOn key={list.data?.pages.length} onSeen={() => void list.fetchNextPage()} />
      )}
      {isNaming && <NewFolderDialog assetClass="text" parentId={folderId} onClose={() => setNaming(false)} />}
    </>
  )
}

/** Whoever is not signed in reads how to get to them. */
export function OwnTexts() {
  const { t } = useTranslation('editor')
  const { designId, hasAccount } = useCanvasEditor()
  // The library is a component of its own so that its queries do not start for someone without an
  // account.
  if (hasAccount) return <TextLibrary />
  // Leads back to this design with the text panel open: for a design with the id d1 the search
  // part is ?design=d1&panel=text.
  const there = { pathname: '/create/editor', search: `?design=${designId}&panel=text` }
  return <AssetSignInGate assetLabel={t('signInGate.ownTexts', 'your texts')} href={signInAddress(there)} />
}
