import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { workspaceRecordQuery } from '~/modules/operators/workspaces/workspacesData'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { Avatar } from '~/shared/ui/Avatar'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { hasOwner, membersQuery, nameOfMember } from './membersData'
import { MakeOwnerButton } from './MakeOwnerButton'
import { MemberSourceBadge } from './MemberSourceBadge'
import { ViewAsButton } from './ViewAsButton'

/** Who belongs to a workspace, how they came, and a look at it with their eyes. */
export function MembersTab({ recordId }: { recordId: string }) {
  const { t } = useTranslation('admin')
  const { data: workspace } = useQuery(workspaceRecordQuery(recordId))
  const mayChange = opensArea(useOperatorAreas(), 'workspaces')
  return (
    <QueryView query={useQuery(membersQuery(recordId))} errorTitle={t('members.failed', 'Members could not be loaded')}>
      {(members) =>
        members.length === 0 ? (
          <p className="px-6 py-5 text-sm text-muted-foreground">{t('members.empty', 'Nobody belongs to it')}</p>
        ) : (
          <ul className="divide-y text-sm">
            {members.map((member) => {
              const name = nameOfMember(member)
              const role = normalizeRole(member.role)
              const roleName = role ? t(roleLabels[role].key, roleLabels[role].english) : member.role
              return (
                <li
                  key={member.user_id}
                  className="group/member flex min-h-13 items-center gap-3 px-4 py-1.5 hover:bg-hover md:px-6"
                >
                  <Avatar name={name} url={member.avatar_url} size={24} />
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{name}</span>
                    <span className="block truncate text-xs text-muted-foreground">
                      {member.email}
                      <span className="md:hidden"> · {roleName}</span>
                    </span>
                  </span>
                  {member.migration_status && <Tag color="blue">{member.migration_status.replaceAll('_', ' ')}</Tag>}
                  <span className="max-md:hidden">
                    <MemberSourceBadge
                      source={member.source}
                      isInvited={member.source === 'invitation'}
                      inviterName={member.inviter}
                    />
                  </span>
                  <span className="w-28 truncate text-muted-foreground max-md:hidden">{roleName}</span>
                  <span className="flex min-w-24 justify-end gap-2">
                    {member.has_access && workspace && !workspace.deleted_at ? (
                      <>
                        {mayChange && !hasOwner(members) && <MakeOwnerButton workspaceId={recordId} member={member} />}
                        <ViewAsButton workspace={workspace} member={member} />
                      </>
                    ) : (
                      !member.has_access && <Tag>{t('members.ended', 'No access')}</Tag>
                    )}
                  </span>
                </li>
              )
            })}
          </ul>
        )
      }
    </QueryView>
  )
}
