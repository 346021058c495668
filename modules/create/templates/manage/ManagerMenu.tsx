import { useQuery } from '@tanstack/react-query'
import { Eye, FileClock, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { startMemberPreview } from '~/modules/brand/services/memberPreview'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inviteGroupsQuery } from '~/packages/core/people/groupsData'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import type { useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { templateAddress } from '~/shared/drawing/templates/templateTaxonomy'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { ProposalsDialog } from './ProposalsDialog'
import type { ManagedPlaces } from './useManagedPlaces'
import { useTemplateAuditExport } from './useTemplateAuditExport'

type Props = {
  places: ManagedPlaces
  found: ReturnType<typeof useTemplates>
  readAll: () => Promise<CanvasTemplate[]>
  /** Before the others. */
  first: MenuEntry[]
}

/** What else can be done with the templates of a place, and of the workspace. */
export function ManagerMenu({ places, found, readAll, first }: Props) {
  const { t } = useTranslation('templates')
  const { currentWorkspace, isAdmin } = useCurrentWorkspace()
  const { data: groups = [] } = useQuery(inviteGroupsQuery(places.workspaceId))
  const { enabled: hasAi } = useFeatureFlag('ai.editor_organize')
  const { exportCSV, isExporting } = useTemplateAuditExport(places.workspaceId)
  const [isSorting, setSorting] = useState(false)
  const address = templateAddress(places.places)
  return (
    <>
      <MoreMenu
        loading={isExporting}
        entries={[
          ...first,
          hasAi &&
            found.templates.length > 0 && {
              label: t('organize', 'Sort with AI'),
              icon: Sparkles,
              onSelect: () => setSorting(true),
            },
          isAdmin &&
            currentWorkspace &&
            groups.length > 0 && {
              label: t('previewAs', 'Preview as a member of'),
              icon: Eye,
              entries: groups.map(({ id, name }) => ({
                label: name,
                onSelect: () => startMemberPreview(currentWorkspace, { group: { id, name }, address }),
              })),
            },
          'line',
          { label: t('exportHistory', 'Export history'), icon: FileClock, onSelect: exportCSV },
        ]}
      />
      {isSorting && (
        <ProposalsDialog {...{ places, readAll }} templates={found.templates} onClose={() => setSorting(false)} />
      )}
    </>
  )
}
