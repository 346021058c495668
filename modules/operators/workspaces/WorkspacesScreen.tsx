/*
 * Shows the workspaces of the platform in three tabs, with search, row menus and bulk actions. A
 * single list control, created in WorkspacesScreen, is shared by the tabs and the list below them;
 * the chosen tab is no state of its own but the "state" filter of that control. LiveWorkspaces
 * turns the control into a query and keeps one slot for an open dialog, which row menus and bulk
 * actions fill and WorkspaceDialogs reads.
 */
import { usePlatformCounts } from '~/modules/operators/services/usePlatformCounts'
import { workspaceAddress } from '~/modules/operators/services/workspaceAddress'
import { useStartWorkspace } from '~/modules/auth/services/joining/useStartWorkspace'
import { useQuery } from '@tanstack/react-query'
import { Building2, CirclePause, LayoutTemplate, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList, type ListControl } from '~/shared/records/useRecordList'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { DeletedWorkspaces } from './deleted/DeletedWorkspaces'
import { useWorkspaceMenu, WorkspaceDialogs, type WorkspaceDialog } from './workspaceMenu'
import { workspaceList } from './workspaces'
import { SuspendedBadge, workspaceColumns } from './workspaceColumns'
import { workspacesPageQuery } from './workspacesData'

/** Every workspace of the platform, those that are suspended, and those that were deleted. */
export function WorkspacesScreen() {
  const { t } = useTranslation('admin')
  const control = useRecordList(workspaceList)
  // No filter means the "all" tab, and only the first value counts: ["suspended"] opens the
  // suspended tab, an empty list opens "all".
  const tab = control.state.filters.state?.[0] ?? 'all'
  const counts = usePlatformCounts()
  // Decides whether the page offers to start a workspace; somebody who already has one does not
  // get the button.
  const { isWithoutWorkspace } = useCurrentWorkspace()
  const start = useStartWorkspace()
  const tabs = [
    { value: 'all', label: t('workspaces.all', 'All'), count: counts.workspaces },
    { value: 'suspended', label: t('workspaces.suspended', 'Suspended'), count: counts.suspended },
    { value: 'deleted', label: t('workspaces.deleted', 'Deleted'), count: counts.deleted },
  ]
  // Choosing "All" stores an empty filter rather than the word "all", which matches the fallback
  // used to read the tab. Only deleted workspaces have a list of their own; the suspended tab is
  // the live list with a filter.
  return (
    <Page
      title={t('workspaces.title', 'Workspaces')}
      ground="sheet"
      scrolls={false}
      actions={
        isWithoutWorkspace && (
          <Button icon={Plus} loading={start.isPending} onClick={() => start.mutate()}>
            {t('common:workspace.start', 'Start a workspace')}
          </Button>
        )
      }
    >
      <Tabs
        isPageWide
        label={t('workspaces.title', 'Workspaces')}
        tabs={tabs}
        value={tab}
        onChange={(next) => control.setFilter('state', next === 'all' ? [] : [next])}
      />
      {tab === 'deleted' ? <DeletedWorkspaces control={control} /> : <LiveWorkspaces control={control} />}
    </Page>
  )
}

/**
 * Serves both "all" and "suspended". Switching between these two keeps the component mounted, so
 * its dialog state survives, while a visit to the deleted tab discards it.
 */
function LiveWorkspaces({ control }: { control: ListControl }) {
  const { t } = useTranslation('admin')
  // Takes the whole control state, including the filter set by the tab, so nothing here has to
  // branch for suspended workspaces.
  const query = useQuery(workspacesPageQuery(control.state))
  // Undefined means that no dialog is open. As there is one slot, a new dialog replaces the former
  // one instead of stacking on it.
  const [dialog, setDialog] = useState<WorkspaceDialog>()
  const menuOf = useWorkspaceMenu(setDialog)
  const counts = usePlatformCounts()
  // Without this right actionsFor stays undefined and the table gets no bulk actions. The row menu
  // is passed either way.
  const mayChange = opensArea(useOperatorAreas(), 'workspaces')
  // The tab filter is left out of the list bar because the tabs above already set it. The
  // platform-wide count serves as the total only while nothing narrows the list; with a search or
  // filter it would state more rows than can match.
  return (
    <>
      <ListBar
        control={control}
        searchLabel={t('workspaces.search', 'Search workspaces')}
        columns={workspaceColumns}
        without={['state']}
      />
      <RecordTable
        control={control}
        query={query}
        columns={workspaceColumns}
        total={control.isNarrowed ? undefined : counts.workspaces}
        label={t('workspaces.title', 'Workspaces')}
        nameOf={(workspace) => workspace.name}
        listRow={({ id, slug, is_suspended, ...workspace }) => ({
          href: workspaceAddress(id),
          mark: <WorkspaceAvatar workspace={workspace} size={36} />,
          title: workspace.name,
          detail: slug,
          badge: is_suspended && <SuspendedBadge />,
        })}
        menuOf={menuOf}
        actionsFor={
          mayChange
            ? (rows, clear) => [
                {
                  label: t('presets.apply', 'Apply preset'),
                  icon: LayoutTemplate,
                  // The chosen rows are copied into the dialog state by reference before the
                  // selection is cleared, so the dialog still knows them. Cancelling it later does
                  // not bring the selection back.
                  onSelect: () => {
                    setDialog({ kind: 'preset', workspaces: rows })
                    clear()
                  },
                },
                {
                  label: t('workspaces.suspend', 'Suspend'),
                  icon: CirclePause,
                  // The same handover as for presets. Selecting the action changes no workspace
                  // yet; it only opens the dialog that asks.
                  onSelect: () => {
                    setDialog({ kind: 'suspend', workspaces: rows })
                    clear()
                  },
                },
              ]
            : undefined
        }
        empty={
          <EmptyState
            icon={Building2}
            title={t('workspaces.empty', 'No workspaces yet')}
            text={t('workspaces.emptyText', 'Each new workspace appears here')}
          />
        }
        noMatch={t('workspaces.noMatch', 'No workspaces match')}
        failed={t('workspaces.failed', 'Workspaces could not be loaded')}
      />
      <WorkspaceDialogs dialog={dialog} onClose={() => setDialog(undefined)} />
    </>
  )
}
