import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Latin } from '~/shared/ui/Latin'
import { Moment } from '~/shared/ui/Moment'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { SubstanceSummaryCell, TrendBadge } from '~/modules/operators/workspaces/SubstanceSummaryCell'
import { OriginChip } from '~/modules/operators/workspaces/workspaceColumns'
import type { WorkspaceRecord } from '~/modules/operators/workspaces/workspacesData'

/** What there is to know about a workspace at a glance. */
export function WorkspaceFacts({ workspace }: { workspace: WorkspaceRecord }) {
  const { t } = useTranslation('admin')
  const { slug, substance, suspension_reason, deletion_reason } = workspace
  return (
    <>
      <div className="mb-4 flex items-start justify-between gap-3 text-sm">
        <SubstanceSummaryCell substance={substance} isOpen />
        {substance?.trend && <TrendBadge trend={substance.trend} />}
      </div>
      <PropertyList>
        <Property
          isKey
          label={t('workspaces.address', 'Address')}
          value={slug}
          show={(text) => text && <Latin>{text}</Latin>}
        />
        <Property
          label={t('workspaces.origin', 'Origin')}
          value={workspace}
          show={(value) => <OriginChip workspace={value} />}
        />
        <Property
          label={t('workspaces.created', 'Created')}
          value={workspace.created_at}
          show={(moment) => <Moment value={moment} />}
        />
        {workspace.is_suspended && (
          <Property
            label={t('workspaces.suspendedSince', 'Suspended')}
            value={workspace.suspended_at}
            show={(moment) => moment && <Moment value={moment} />}
          />
        )}
        {workspace.is_suspended && (
          <Property label={t('workspaces.reason', 'Reason')} value={suspension_reason} show={(text) => text} />
        )}
        {workspace.deleted_at && (
          <>
            <Property
              label={t('workspaces.deletedAt', 'Deleted on')}
              value={workspace.deleted_at}
              show={(moment) => <Moment value={moment} />}
            />
            <Property
              label={t('workspaces.deletedBy', 'By')}
              value={workspace.deleted_by}
              show={(id) => <ActorEmail id={id} />}
            />
            <Property label={t('workspaces.reason', 'Reason')} value={deletion_reason} show={(text) => text} />
          </>
        )}
      </PropertyList>
    </>
  )
}
