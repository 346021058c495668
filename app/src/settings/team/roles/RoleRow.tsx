import { ChevronDown, Ellipsis, Pencil, Trash2 } from 'lucide-react'
import { useId, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { memberHref } from '~/app/src/settings/team/members/members'
import type { Member } from '~/packages/core/people/membersData'
import type { ModulePermissions } from '~/packages/core/rights/modulePermissions'
import { useEnabledModules } from '~/packages/core/rights/useEnabledModules'
import { classes } from '~/shared/ui/classes'
import { TextLink } from '~/shared/ui/TextLink'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { RecordLink } from '~/shared/ui/RecordLink'
import { ModulePills } from './ModulePills'

type Props = {
  mark: ReactNode
  name: string
  description?: string
  levels: ModulePermissions
  members: Member[]
  /** All of them, in the list of members. */
  listHref: string
  onEdit?: () => void
  onDelete?: () => void
}

/** More people than these are read in their own list. */
const most = 60

/** A role with what it opens and who has it. */
export function RoleRow({ mark, name, description, levels, members, listHref, onEdit, onDelete }: Props) {
  const { t } = useTranslation('ui-settings')
  const { enabledModules } = useEnabledModules()
  const [isOpen, setOpen] = useState(false)
  const id = useId()
  return (
    <li className="grid grid-cols-[1.5rem_1fr_1.75rem] items-start gap-x-2 gap-y-2 border-b py-3 lg:grid-cols-[1.5rem_20rem_1fr_10rem_1.75rem] lg:gap-x-4">
      <span className="flex h-5 items-center justify-center">{mark}</span>
      <div className="min-w-0 text-sm">
        <p className="font-medium wrap-anywhere">{name}</p>
        {description && <p className="mt-0.5 text-xs text-muted-foreground">{description}</p>}
      </div>
      <div className="col-start-2 row-start-2 lg:col-start-3 lg:row-start-1">
        <ModulePills levels={levels} enabled={enabledModules} />
      </div>
      <div className="col-start-2 lg:col-start-4 lg:row-start-1 lg:text-end">
        {members.length > 0 && (
          <button
            type="button"
            aria-expanded={isOpen}
            aria-controls={id}
            title={t('roles.viewAssignedMembers', 'View assigned members')}
            onClick={() => setOpen(!isOpen)}
            className="touch-target relative inline-flex items-center gap-1 rounded-xs text-sm text-muted-foreground hover:text-foreground"
          >
            {t('roles.people', {
              count: members.length,
              defaultValue_one: '{{count}} person',
              defaultValue_other: '{{count}} people',
            })}
            <span className="sr-only">{name}</span>
            <ChevronDown
              size={14}
              className={classes('transition-transform duration-base', isOpen && 'rotate-180')}
              aria-hidden
            />
          </button>
        )}
      </div>
      <div className="col-start-3 row-start-1 lg:col-start-5">
        {onEdit && (
          <DropdownMenu
            align="end"
            trigger={
              <IconButton size="sm" icon={Ellipsis} label={t('team.actionsFor', 'Actions for {{name}}', { name })} />
            }
            entries={[
              { label: t('roles.edit', 'Edit role'), icon: Pencil, onSelect: onEdit },
              { label: t('roles.delete', 'Delete role'), icon: Trash2, danger: true, onSelect: () => onDelete?.() },
            ]}
          />
        )}
      </div>
      {isOpen && (
        <ul id={id} className="col-span-2 col-start-2 flex flex-wrap gap-x-5 gap-y-2 text-sm lg:col-span-4">
          {members.slice(0, most).map(({ user_id, display_name, avatar_url }) => (
            <li key={user_id} className="min-w-0">
              <RecordLink name={display_name} url={avatar_url} href={memberHref(user_id)} />
            </li>
          ))}
          {members.length > most && (
            <li>
              <TextLink to={listHref}>
                {t('team.modulePills.moreCount', '+{{count}} more', { count: members.length - most })}
              </TextLink>
            </li>
          )}
        </ul>
      )}
    </li>
  )
}
