/*
 * Leads from the connection to a space, from there to ticked pages, and then to the progress of
 * their import. The dialog owns the space, the ticked ids and the id of the run; `useSpaceTree`
 * supplies the pages for the space, and `useImportPages` sends the chosen ones off. The import
 * button appears once the account is connected and goes away while a run is under way or done.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { RunProgress } from '~/modules/knowledge/sources/runs/RunProgress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { useConnection } from '~/shared/connections/useConnection'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { inTreeOrder } from './spaceTree'
import { SpaceTree } from './SpaceTree'
import { useConnectionCheck } from './useConnectionCheck'
import { useImportPages } from './useImportPages'
import { type Space, useSpaceTree } from './useSpaceTree'
import { WikiConnection } from './WikiConnection'

/**
 * The site is part of the value because two sites can each have a space with the same key, say
 * DOCS. With the key alone, the second could not be told from the first.
 */
const keyOf = ({ siteId, key }: Space) => `${siteId} ${key}`

/** Brings pages of a Confluence space into the wiki. */
export function ConfluenceDialog({ onBegin, onClose }: { onBegin: () => void; onClose: () => void }) {
  const { t } = useTranslation('kb')
  const [space, setSpace] = useState<Space>()
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const [jobId, setJobId] = useState('')
  const tree = useSpaceTree(space)
  const pages = useImportPages('confluence')
  const isConnected = useConnection('confluence').state === 'connected'
  // Success is included so that the tree does not come back for a moment before the dialog closes.
  // After a failure the choice is there again, with its ticks.
  const isUnderWay = pages.isPending || pages.isSuccess
  // `delete` answers whether the id was in the set, so one call both unticks and tells if it has
  // to be ticked. The copy is needed because React skips a render when it is handed the same set.
  const toggle = (id: string) => {
    const next = new Set(chosen)
    if (!next.delete(id)) next.add(id)
    setChosen(next)
  }
  const begin = () => {
    if (!space) return
    const id = crypto.randomUUID()
    setJobId(id)
    onBegin()
    const { siteId, key: spaceKey } = space
    // The ids go out in the order of the tree, not of the ticks: with B below A, ticking B and
    // then A still sends A, B. An `onSuccess` given to `mutate` is dropped once the dialog is
    // gone, while the one inside the hook still tells the end.
    pages.mutate({ jobId: id, siteId, spaceKey, pageIds: inTreeOrder(tree.nodes, chosen) }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('sources.from', 'Import from {{service}}', { service: 'Confluence' })}
      onClose={onClose}
      action={
        isUnderWay || !isConnected
          ? undefined
          : {
              label:
                chosen.size > 0
                  ? t('sources.importPages', {
                      defaultValue_one: 'Import {{count}} page',
                      defaultValue_other: 'Import {{count}} pages',
                      count: chosen.size,
                    })
                  : t('sources.import', 'Import'),
              disabled: chosen.size === 0,
              onClick: begin,
            }
      }
    >
      {isUnderWay ? (
        <RunProgress id={jobId} />
      ) : (
        <WikiConnection service="confluence">
          <SpaceChoice
            space={space}
            onChoose={(next) => {
              setSpace(next)
              // The ticks are ids of pages in the space before, and they would keep counting in
              // the button's label although the new tree does not show them.
              setChosen(new Set())
            }}
          />
          {space && (
            <div className="mt-4">
              <QueryView
                query={tree.top}
                size="panel"
                errorTitle={t('sources.pagesFailed', 'The pages could not be loaded')}
                empty={
                  <p className="py-6 text-sm text-subtle-foreground">
                    {t('sources.noPages', 'There are no pages here')}
                  </p>
                }
              >
                {() => (
                  <SpaceTree
                    nodes={tree.nodes}
                    chosen={chosen}
                    onChoose={toggle}
                    onToggle={(id) => void tree.toggleSpacePageNode(id)}
                  />
                )}
              </QueryView>
            </div>
          )}
        </WikiConnection>
      )}
    </Dialog>
  )
}

/**
 * Turns the spaces of the connected account into a list to choose from. The list deals in the
 * joined keys, so a choice is looked up again among the spaces found, and clearing it or an
 * unknown key gives undefined.
 */
function SpaceChoice({ space, onChoose }: { space: Space | undefined; onChoose: (space: Space | undefined) => void }) {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const checked = useConnectionCheck()
  const spaces = useQuery({
    queryKey: ['confluence-spaces', workspaceId],
    // A failed request also has the connections read again, and the error still reaches the view.
    queryFn: () => checked(callFunction('confluence-content', { action: 'spaces', workspaceId }, 'spaces')),
    staleTime: 60_000,
  })
  // The name of the site stands beside a space only if the spaces come from more than one site.
  // Three spaces of one site show their names alone.
  return (
    <QueryView query={spaces} size="panel" errorTitle={t('sources.spacesFailed', 'The spaces could not be loaded')}>
      {(found) => (
        <Combobox
          label={t('sources.space', 'Space')}
          placeholder={t('sources.chooseSpace', 'Choose a space')}
          options={found.map((one) => ({
            value: keyOf(one),
            label: one.name,
            text: new Set(found.map(({ siteId }) => siteId)).size > 1 ? one.siteName : undefined,
          }))}
          value={space && keyOf(space)}
          onChange={(key) => onChoose(found.find((one) => keyOf(one) === key))}
        />
      )}
    </QueryView>
  )
}
