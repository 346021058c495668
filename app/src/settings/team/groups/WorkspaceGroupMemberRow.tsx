import { GripVertical } from 'lucide-react'
import { useState, type DragEvent, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'

type Props = {
  displayName: string
  avatarUrl: string | null | undefined
  /** The badge of what they are in the workspace, or in the group. */
  role: ReactNode
  /** Where people can be chosen and dragged. */
  choice?: { isSelected: boolean; onToggle: (isRange: boolean) => void; onDrag: (event: DragEvent) => void }
  /** Opens the member, for those who look after members. */
  onOpen?: () => void
  /** In which groups somebody is, or what can be done with them here. */
  children?: ReactNode
}

/** Somebody of the team, to be dragged into a group. */
export function WorkspaceGroupMemberRow({ displayName, avatarUrl, role, choice, onOpen, children }: Props) {
  const { t } = useTranslation('ui-settings')
  const [isDragged, setDragged] = useState(false)
  const person = (
    <>
      <Avatar name={displayName} url={avatarUrl ?? null} />
      <span className="min-w-0 truncate font-medium">{displayName}</span>
      <span className="flex shrink-0">{role}</span>
    </>
  )
  const look = 'flex min-w-0 flex-1 items-center gap-3 text-start'
  return (
    <li>
      <div
        draggable={choice && true}
        onDragStart={(event) => {
          choice?.onDrag(event)
          setDragged(true)
        }}
        onDragEnd={() => setDragged(false)}
        className={classes(
          'group/row flex h-12 items-center gap-2.5 border-b pe-1 text-sm',
          choice && 'md:cursor-grab',
          choice?.isSelected && 'bg-primary-soft outline-1 -outline-offset-1 outline-primary',
          isDragged && 'opacity-50',
        )}
      >
        {choice && (
          <>
            <span className="ms-2 flex" onClickCapture={(event) => event.shiftKey && choice.onToggle(true)}>
              <Checkbox
                hideLabel
                label={t('team.groups.choose', 'Choose {{name}}', { name: displayName })}
                value={choice.isSelected}
                onChange={() => choice.onToggle(false)}
              />
            </span>
            <GripVertical size={14} className="shrink-0 text-subtle-foreground pointer-coarse:hidden" aria-hidden />
          </>
        )}
        {onOpen ? (
          <button type="button" onClick={onOpen} className={classes(look, 'ring-inset-focus h-full rounded-sm')}>
            {person}
          </button>
        ) : (
          <span className={look}>{person}</span>
        )}
        {children}
      </div>
    </li>
  )
}
