import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { workspaceRecordQuery } from '~/modules/operators/workspaces/workspacesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeRole, roleLabels, workspaceRoles } from '~/packages/core/rights/roles'
import { Avatar } from '~/shared/ui/Avatar'
import { CountBadge } from '~/shared/ui/CountBadge'
import { membersQuery, nameOfMember, type Member } from './membersData'
import { ViewAsButton } from './ViewAsButton'

const shown = 5

/** Owners and administrators stand first: they are the ones to ask. */
const rankOf = (member: Member) => workspaceRoles.indexOf(normalizeRole(member.role) ?? 'viewer')

/** The first members of a workspace, beside everything else about it. */
export function MembersPanel({ recordId }: { recordId: string }) {
  const { t } = useTranslation('admin')
  const { data: workspace } = useQuery(workspaceRecordQuery(recordId))
  const { data: members = [] } = useQuery(membersQuery(recordId))
  const live = members.filter((member) => member.has_access).toSorted((a, b) => rankOf(a) - rankOf(b))
  if (!workspace || workspace.deleted_at || live.length === 0) return null
  return (
    <section aria-labelledby="workspace-members" className="border-t px-5 py-4">
      <h2 id="workspace-members" className="mb-2 flex items-center gap-1.5 text-sm font-semibold">
        {t('workspaces.members', 'Members')} <CountBadge count={live.length} />
      </h2>
      <ul className="-mx-2 text-sm">
        {live.slice(0, shown).map((member) => {
          const role = normalizeRole(member.role)
          return (
            <li
              key={member.user_id}
              className="group/member relative flex h-10 items-center gap-2.5 rounded-md px-2 hover:bg-hover"
            >
              <Avatar name={nameOfMember(member)} url={member.avatar_url} size={24} />
              <span className="min-w-0 flex-1 truncate">{nameOfMember(member)}</span>
              <span className="text-muted-foreground group-focus-within/member:invisible group-hover/member:invisible pointer-coarse:hidden">
                {role ? t(roleLabels[role].key, roleLabels[role].english) : member.role}
              </span>
              <span className="pointer-fine:absolute pointer-fine:end-2">
                <ViewAsButton workspace={workspace} member={member} />
              </span>
            </li>
          )
        })}
      </ul>
      {live.length > shown && (
        <Link
          to="?tab=members"
          replace
          className="touch-target relative mt-2 inline-block text-sm font-medium text-primary-text hover:underline"
        >
          {t('members.showAll', 'Show all {{count}}', { count: live.length })}
        </Link>
      )}
    </section>
  )
}
