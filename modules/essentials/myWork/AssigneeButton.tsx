import { Users, UserRound } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import type { Task } from '~/shared/flow/tasks/tasks'
import { TeamSettingsSheet } from '~/shared/people/TeamSettingsSheet'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

type Props = { task: Task; onChoose: (userId: string, name: string) => void }

/** The face of whoever does the task; a click gives it to somebody else. */
export function AssigneeButton({ task, onChoose }: Props) {
  const { t } = useTranslation('essentials')
  const people = useWorkspacePeople()
  const { isAdmin } = useUserRole()
  const [isTeamOpen, setTeamOpen] = useState(false)
  const assignee = people.find(({ id }) => id === task.assigned_to)
  return (
    <>
      <DropdownMenu
        trigger={
          <button
            type="button"
            aria-label={t('myWork.assigneeOf', 'Assigned to {{name}}: {{title}}', {
              name: assignee?.name ?? t('myWork.nobody', 'nobody'),
              title: task.title,
            })}
            title={assignee?.name}
            className="touch-target relative flex size-7 shrink-0 items-center justify-center rounded-full hover:bg-hover"
          >
            {assignee ? (
              <Avatar name={assignee.name} url={assignee.url} size={20} />
            ) : (
              <UserRound size={16} className="text-subtle-foreground" aria-hidden />
            )}
          </button>
        }
        entries={[
          ...people.map(({ id, name, url, keywords }) => ({
            label: name,
            keywords,
            mark: <Avatar name={name} url={url} size={20} />,
            checked: id === assignee?.id,
            onSelect: () => id !== assignee?.id && onChoose(id, name),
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
