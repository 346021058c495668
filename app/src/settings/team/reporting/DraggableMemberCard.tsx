import { useDraggable, useDroppable } from '@dnd-kit/react'
import { ChevronRight, GripVertical } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { memberHref } from '~/app/src/settings/team/members/members'
import { HeldRole } from '~/app/src/settings/team/roles/HeldRole'
import type { Member } from '~/packages/core/people/membersData'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { RecordLink } from '~/shared/ui/RecordLink'

type Props = {
  member: Member
  depth: number
  /** Undefined for whoever has nobody reporting to them. */
  isOpen: boolean | undefined
  onToggle: () => void
}

export function DraggableMemberCard({ member, depth, isOpen, onToggle }: Props) {
  const { t } = useTranslation('ui-settings')
  const { user_id: id, display_name: name, avatar_url, department, profile } = member
  const target = useDroppable({ id })
  const { ref, handleRef, isDragging } = useDraggable({ id })
  return (
    <li ref={target.ref} style={{ paddingInlineStart: depth * 28 }} className="border-b">
      <div
        ref={ref}
        className={classes(
          'flex h-[47px] items-center gap-2 rounded-md bg-card text-sm',
          target.isDropTarget && !isDragging && 'bg-primary-soft',
          isDragging && 'opacity-90 shadow-lg',
        )}
      >
        <button
          ref={handleRef}
          type="button"
          tabIndex={-1}
          aria-hidden
          className="flex size-6 cursor-grab touch-none items-center justify-center text-subtle-foreground hover:text-foreground pointer-coarse:hidden"
        >
          <GripVertical size={16} />
        </button>
        {isOpen === undefined ? (
          <span className="size-6" />
        ) : (
          <span className={classes('flex', isOpen && 'fold-open')}>
            <IconButton
              size="xs"
              icon={ChevronRight}
              aria-expanded={isOpen}
              label={t('team.reporting.reports', 'People who report to {{name}}', { name })}
              onClick={onToggle}
            />
          </span>
        )}
        <span className="min-w-0 flex-1 font-medium">
          <RecordLink name={name} url={avatar_url} href={memberHref(id)} />
        </span>
        <span className="hidden w-56 truncate text-muted-foreground md:block">
          {[profile?.job_title, department].filter(Boolean).join(' · ')}
        </span>
        <span className="hidden w-36 text-muted-foreground sm:block">
          <HeldRole held={member} />
        </span>
      </div>
    </li>
  )
}
