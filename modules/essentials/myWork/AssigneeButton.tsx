import { Users, UserRound } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import type { Task } from '~/shared/flow/tasks/tasks'
import { TeamSettingsSheet } from '~/shared/people/TeamSettingsSheet'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

type Props = { task: Task; onChoose: (userId: string, name: string) => void }

/** The face of whoever does the task; a click gives it to somebody else. */
export function AssigneeButton({ task, onChoose }: Props) {
  const { t } = useTranslation('essentials')
  const { members } = useWorkspaceMembers()
  const { isAdmin } = useUserRole()
  const [isTeamOpen, setTeamOpen] = useState(false)
  const assignee = members.find((member) => member.user_id === task.assigned_to)
  return (
    <>
      <DropdownMenu
        trigger={
          <button
            type="button"
            aria-label={t('myWork.assigneeOf', 'Assigned to {{name}}: {{title}}', {
              name: assignee?.display_name ?? t('myWork.nobody', 'nobody'),
              title: task.title,
            })}
            title={assignee?.display_name}
            className="touch-target relative flex size-7 shrink-0 items-center justify-center rounded-full hover:bg-hover"
          >
            {assignee ? (
              <Avatar name={assignee.display_name} url={assignee.avatar_url} size={20} />
            ) : (
              <UserRound size={16} className="text-subtle-foreground" aria-hidden />
            )}
          </button>
        }
        entries={[
          ...members.map((member) => ({
            label: member.display_name,
            mark: <Avatar name={member.display_name} url={member.avatar_url} size={20} />,
            checked: member === assignee,
            onSelect: () => member !== assignee && onChoose(member.user_id, member.display_name),
          })),
          'line',
          isAdmin && {
            label: t('common:i18n.teamSettings', 'Team Settings'),
            icon: Users,
            onSelect: () => setTeamOpen(true),
          },
        ]}
      />
      {isAdmin && <TeamSettingsSheet open={isTeamOpen} onOpenChange={setTeamOpen} />}
    </>
  )
}
