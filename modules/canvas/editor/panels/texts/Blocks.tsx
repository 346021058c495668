/*
 * Shows ready-made and saved blocks in two sections, or in one list of matches while something is
 * searched for. The saved list gives ids and names first; its contents are asked for by id, group
 * by group, as the groups come into view. FoundBlocks takes its words as a prop and runs its own
 * queries, so it also works outside of Blocks. Both ask for the saved list with the same query
 * options, so React Query serves them from one cache entry. Deleting a saved block marks the
 * queries of the workspace as stale, and the groups are then cut anew from the fresh list.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Blocks as BlocksIcon, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import {
  blockContentsQuery,
  deleteSavedBlock,
  isBlockMeant,
  type NamedBlock,
  savedBlocksQuery,
} from '~/modules/canvas/blocks/savedBlocksData'
import { useStockTextBanners } from '~/modules/canvas/blocks/textBannersData'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { PanelSectionBoundary } from '~/modules/canvas/editor/panels/PanelSectionBoundary'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { BlockTiles } from './BlockTiles'

/**
 * How many saved blocks share one request for their contents. It is also the size of the groups
 * that SavedBlocks cuts.
 */
const perRequest = 8

const Grid = ({ children }: { children: ReactNode }) => <ul className="grid grid-cols-2 gap-2.5">{children}</ul>

/**
 * The title is both the heading and the name that the error boundary is given, so a section that
 * fails to render leaves its heading in place.
 */
function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="pt-4">
      <h3 className="pb-2 text-xs font-medium text-muted-foreground">{title}</h3>
      <PanelSectionBoundary section={title}>{children}</PanelSectionBoundary>
    </section>
  )
}

/**
 * A hook, since it reads the translations: it has to be called on every render, never inside a
 * condition or a callback.
 */
function useLoadFailure(section: string): string {
  const { t } = useTranslation('editor')
  return t('canvasError.failedToLoadSection', 'Failed to load {{section}}', { section })
}

/** As many as are asked for together. */
function SomeBlocks({ blocks }: { blocks: NamedBlock[] }) {
  const { t } = useTranslation('editor')
  const { effectiveWorkspaceId } = useCanvasEditor()
  const queryClient = useQueryClient()
  // One request for the whole group, with the ids in the order of the list.
  const query = useQuery(blockContentsQuery(blocks.map(({ id }) => id)))
  const remove = useMutation({
    mutationFn: deleteSavedBlock,
    meta: { failureTitle: t('reuse.notDeleted', 'The block could not be deleted') },
    // Keys match by their beginning, so queries with further parts after these two are marked
    // stale as well. Returning the promise keeps the mutation pending until those in use are
    // fetched again.
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['saved-blocks', effectiveWorkspaceId] }),
  })
  // Nothing is sent unless the question is answered with yes. The mutation needs the id alone; the
  // name serves the question.
  async function askToDelete({ id, name }: NamedBlock): Promise<void> {
    const title = t('reuse.deleteTitle', 'Delete “{{name}}” for everyone?', { name })
    const text = t('reuse.deleteText', 'Designs that show it keep it.')
    if (await askToConfirm({ title, text, action: t('reuse.delete', 'Delete'), danger: true })) remove.mutate(id)
  }
  // The hook in the props of QueryView is called on every render, as no return stands before this
  // one.
  return (
    <QueryView query={query} size="panel" errorTitle={useLoadFailure(t('reuse.list', 'Saved blocks'))}>
      {(contents) => (
        <Grid>
          <BlockTiles
            blocks={contents}
            entriesOf={(block) => [
              {
                label: t('reuse.delete', 'Delete'),
                icon: Trash2,
                danger: true,
                // Nobody waits for this promise. A deletion that fails does not reject it, because
                // mutate keeps errors within the mutation.
                onSelect: () => void askToDelete(block),
              },
            ]}
          />
        </Grid>
      )}
    </QueryView>
  )
}

function SavedBlocks({ blocks }: { blocks: NamedBlock[] }) {
  // With 20 blocks, 20 / 8 is rounded up to 3 groups: places 0 to 7, 8 to 15, and 16 to 19, since
  // slice stops at the end of the list. An empty list gives no groups.
  const groups = Array.from({ length: Math.ceil(blocks.length / perRequest) }, (_, index) =>
    blocks.slice(index * perRequest, (index + 1) * perRequest),
  )
  // The key is made of the ids, so a group whose members change is mounted anew. If the third of
  // 20 blocks goes, the later ones move up and all three keys change; if the last one goes, the
  // first two groups keep theirs.
  return groups.map((group) => (
    <WhenSeen key={group.map(({ id }) => id).join()} className="min-h-24 pb-2.5">
      {() => <SomeBlocks blocks={group} />}
    </WhenSeen>
  ))
}

/** Ready-made and saved blocks that are meant by some words; nothing where there are none. */
export function FoundBlocks({ words }: { words: string }) {
  const { t } = useTranslation('editor')
  const { effectiveWorkspaceId, isGuest } = useCanvasEditor()
  const { data: readyMade = [] } = useStockTextBanners()
  // No request goes out for a guest, and the empty list stands in while there is no data.
  const { data: saved = [] } = useQuery({ ...savedBlocksQuery(effectiveWorkspaceId), enabled: !isGuest })
  const found = readyMade.filter((block) => isBlockMeant(block, words))
  const own = saved.filter((block) => isBlockMeant(block, words))
  // Also nothing while the lists are still loading, so whoever shows this has to tell loading from
  // finding nothing, as Blocks does with isKnown.
  if (!found.length && !own.length) return null
  return (
    <Section title={t('blocks.found', 'Blocks')}>
      {found.length > 0 && (
        <div className="pb-2.5">
          <Grid>
            <BlockTiles isReadyMade blocks={found} />
          </Grid>
        </div>
      )}
      <SavedBlocks blocks={own} />
    </Section>
  )
}

/** Blocks of texts, shapes and pictures: those that are ready-made, and those that colleagues saved. */
export function Blocks() {
  const { t } = useTranslation('editor')
  const { effectiveWorkspaceId, isGuest } = useCanvasEditor()
  const [search, setSearch] = useState('')
  // Spaces alone count as no search, while the field keeps them as typed.
  const words = search.trim()
  const readyMade = useStockTextBanners()
  const saved = useQuery({ ...savedBlocksQuery(effectiveWorkspaceId), enabled: !isGuest })
  const [readyTitle, savedTitle] = [t('blocks.readyMade', 'Ready-made'), t('reuse.list', 'Saved blocks')]
  // Both are hooks, so they are called up here and not in the sections below, which are not always
  // shown.
  const [readyFailure, savedFailure] = [useLoadFailure(readyTitle), useLoadFailure(savedTitle)]
  // A query that is not enabled and has no data stays pending, so without the check for guests
  // they would never be told that nothing was found.
  const isKnown = !readyMade.isPending && (isGuest || !saved.isPending)
  // Tests both lists as FoundBlocks does, so that the message about nothing found appears just
  // where FoundBlocks shows nothing.
  const isFound = [...(readyMade.data ?? []), ...(saved.data ?? [])].some((block) => isBlockMeant(block, words))
  return (
    <>
      <SearchField size="sm" label={t('blocks.search', 'Search blocks')} value={search} onChange={setSearch} />
      {words && isKnown && !isFound && (
        <EmptyState
          size="panel"
          icon={BlocksIcon}
          title={t('assets.nothingCalled', 'Nothing is called “{{words}}”', { words })}
        />
      )}
      {words && <FoundBlocks words={words} />}
      {!words && (
        <>
          <Section title={readyTitle}>
            <QueryView query={readyMade} size="panel" errorTitle={readyFailure}>
              {(blocks) => (
                <Grid>
                  <BlockTiles isReadyMade blocks={blocks} />
                </Grid>
              )}
            </QueryView>
          </Section>
          {!isGuest && (
            <Section title={savedTitle}>
              <QueryView query={saved} size="panel" errorTitle={savedFailure}>
                {(blocks) =>
                  blocks.length > 0 ? (
                    <SavedBlocks blocks={blocks} />
                  ) : (
                    <p className="text-sm text-muted-foreground">
                      {t(
                        'blocks.noneSaved',
                        'Right-click something on the page and choose “Save for reuse”. It then waits here for everyone.',
                      )}
                    </p>
                  )
                }
              </QueryView>
            </Section>
          )}
        </>
      )}
    </>
  )
}
