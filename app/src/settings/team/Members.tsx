import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { workspaceMembersQuery, type Member } from '~/packages/core/people/membersData'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { shortDay } from '~/shared/ui/days'
import { QueryView } from '~/shared/ui/QueryView'
import { useToday } from '~/shared/ui/useToday'
import { lastDay } from './lastDay'
import { MemberMenu } from './MemberMenu'

/** Who belongs to the workspace, and as what. */
export function Members() {
  const team = useQuery(workspaceMembersQuery(useWorkspaceId()))
  return (
    <QueryView query={team}>
      {(members) => (
        <ul>
          {members.map((member) => (
            <MemberRow key={member.id} member={member} />
          ))}
        </ul>
      )}
    </QueryView>
  )
}

function MemberRow({ member }: { member: Member }) {
  const { t, i18n } = useTranslation('ui-settings')
  const role = roleLabels[normalizeRole(member.role) ?? 'viewer']
  const last = lastDay(member.access_ends_at)
  const today = useToday()
  const until = last && t('team.until', 'until {{day}}', { day: shortDay(last, i18n.language, today) })
  return (
    <li className="flex items-center gap-3 border-b py-2.5 text-sm">
      <Avatar name={member.display_name} url={member.avatar_url} size={28} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{member.display_name}</span>
        <span className="block truncate text-xs text-muted-foreground">
          {[member.profile?.job_title, until].filter(Boolean).join(' · ')}
        </span>
      </span>
      <span className="shrink-0 text-muted-foreground">{t(role.key, role.english)}</span>
      <MemberMenu member={member} />
    </li>
  )
}
