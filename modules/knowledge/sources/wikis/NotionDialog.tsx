/*
 * Lets somebody search the pages their Notion account offers, tick some and import them. The
 * dialog owns the ticked ids and the run, while `PageChoice` owns the search and fetches the
 * results piece by piece. As the ticks live above the search, they outlast it: a page found with
 * one word stays chosen while another word is looked for. Once the import begins, its progress
 * takes the place of the choice.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { RunProgress } from '~/modules/knowledge/sources/runs/RunProgress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { useSettledText } from '~/shared/records/useSettledText'
import { Button } from '~/shared/ui/Button'
import { useConnection } from '~/shared/connections/useConnection'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { useConnectionCheck } from './useConnectionCheck'
import { useImportPages } from './useImportPages'
import { WikiConnection } from './WikiConnection'

/** Brings pages into the wiki that the person has opened to us in Notion. */
export function NotionDialog({ onBegin, onClose }: { onBegin: () => void; onClose: () => void }) {
  const { t } = useTranslation('kb')
  // Ids in the order they were ticked, which is also the order they are sent in. A second click on
  // a page takes its id out, so none stands here twice.
  const [chosen, setChosen] = useState<string[]>([])
  const [jobId, setJobId] = useState('')
  const pages = useImportPages('notion')
  const isConnected = useConnection('notion').state === 'connected'
  // A failed import is neither pending nor done, so the choice comes back and can be sent again
  // under a new id.
  const isUnderWay = pages.isPending || pages.isSuccess
  const begin = () => {
    // A new id for each attempt, set before the request leaves, so that the progress has a run to
    // look for from its first render.
    const id = crypto.randomUUID()
    setJobId(id)
    onBegin()
    // `onClose` is called only if the dialog is still there when the run ends. Closing it earlier
    // does not stop the mutation.
    pages.mutate({ jobId: id, pageIds: chosen }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('sources.from', 'Import from {{service}}', { service: 'Notion' })}
      onClose={onClose}
      action={
        isUnderWay || !isConnected
          ? undefined
          : {
              label:
                chosen.length > 0
                  ? t('sources.importPages', {
                      defaultValue_one: 'Import {{count}} page',
                      defaultValue_other: 'Import {{count}} pages',
                      count: chosen.length,
                    })
                  : t('sources.import', 'Import'),
              disabled: chosen.length === 0,
              onClick: begin,
            }
      }
    >
      {isUnderWay ? (
        <RunProgress id={jobId} />
      ) : (
        <WikiConnection service="notion">
          <PageChoice
            chosen={chosen}
            onChoose={(id) => setChosen(chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id])}
          />
        </WikiConnection>
      )}
    </Dialog>
  )
}

/**
 * Searches as somebody types and lists what was found, with a button for more as long as the
 * service hands out a cursor. An empty result reads differently with a search, where nothing
 * matched, and without one, where no page has been opened to the connection.
 */
function PageChoice({ chosen, onChoose }: { chosen: string[]; onChoose: (id: string) => void }) {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const checked = useConnectionCheck()
  const [search, setSearch] = useState('')
  // The search is part of the key, so each text has its own results and its own cursor, and going
  // back to an earlier one within a minute shows it without asking again.
  const query = useInfiniteQuery({
    queryKey: ['notion-pages', workspaceId, search],
    // The first request carries no cursor, and each later one carries that of the answer before
    // it. Spaces around the text are cut off for the request alone; the field keeps them.
    queryFn: ({ pageParam: cursor }) =>
      checked(callFunction('notion-content', { action: 'search', workspaceId, query: search.trim(), cursor })),
    initialPageParam: undefined as string | undefined,
    // An answer without a cursor is the last one. Undefined then makes `hasNextPage` false, and
    // the button for more goes away.
    getNextPageParam: ({ cursor }) => cursor ?? undefined,
    // The list wants one row of pages, not one per answer: answers with two pages, none and three
    // become five rows. An answer that lacks `pages` adds nothing.
    select: ({ pages }) => pages.flatMap((page) => page.pages ?? []),
    staleTime: 60_000,
  })
  return (
    <>
      <SearchField label={t('wiki.search', 'Search pages')} {...useSettledText(search, setSearch)} />
      <div className="mt-3 h-72 overflow-y-auto">
        <QueryView
          query={query}
          size="panel"
          errorTitle={t('sources.pagesFailed', 'The pages could not be loaded')}
          empty={
            <p className="py-6 text-sm text-subtle-foreground">
              {search
                ? t('wiki.noMatch', 'No pages match')
                : t('sources.noneShared', 'You have not opened any pages to Zorvex in Notion yet.')}
            </p>
          }
        >
          {(found) => (
            <>
              <ul>
                {found.map(({ id, title }) => (
                  <li key={id} className="flex min-h-10 items-center border-b text-sm last:border-0">
                    <Checkbox label={title} value={chosen.includes(id)} onChange={() => onChoose(id)} />
                  </li>
                ))}
              </ul>
              {query.hasNextPage && (
                <Button
                  size="sm"
                  variant="ghost"
                  loading={query.isFetchingNextPage}
                  onClick={() => void query.fetchNextPage()}
                >
                  {t('common:drives.more', 'Show more')}
                </Button>
              )}
            </>
          )}
        </QueryView>
      </div>
    </>
  )
}
