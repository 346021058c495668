import { Plus } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { memberList } from '~/app/src/settings/team/members/members'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { heldRole } from '~/packages/core/rights/heldRole'
import { roleLabels } from '~/packages/core/rights/roles'
import { Button } from '~/shared/ui/Button'
import { SearchField } from '~/shared/ui/SearchField'
import { toneClasses } from '~/shared/ui/tones'
import { ColorDot } from '~/shared/people/roles/ColorDot'
import type { CustomRole } from './customRolesData'
import { DefaultRole } from './DefaultRole'
import { PermissionSearchResults } from './PermissionSearchResults'
import { RoleDialog } from './RoleDialog'
import { roleCategories, roleLooks } from '~/shared/people/roles/roleLooks'
import { RoleRemovalDialog } from './RoleRemovalDialog'
import { RoleRow } from './RoleRow'
import { useCustomRoles } from './useCustomRoles'
import { useLevels } from './useLevels'

type Opened = { act: 'create' } | { act: 'edit' | 'delete'; role: CustomRole }

/** What each role opens and who has it, and which right somebody needs for something. */
export function RolesTab() {
  const { t } = useTranslation('ui-settings')
  const { members } = useWorkspaceMembers()
  const { levelsOfRole } = useLevels()
  const own = useCustomRoles()
  const [words, setWords] = useState('')
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  const holders = (choice: string) => members.filter((member) => heldRole(member) === choice)

  const hrefOf = (choice: string) => `${memberList.href}?role=${choice}`

  return (
    <>
      <div className="mb-6 flex flex-wrap items-end gap-x-4 gap-y-3">
        <div className="min-w-56 flex-1 sm:max-w-80">
          <SearchField
            label={t('team.permSearch.label', 'Who may do what? Try “payroll”')}
            value={words}
            onChange={setWords}
          />
        </div>
        <div className="min-w-44 flex-1 sm:ms-auto sm:flex-none">
          <DefaultRole />
        </div>
        <Button icon={Plus} onClick={() => setOpened({ act: 'create' })}>
          {t('roles.new', 'New Role')}
        </Button>
      </div>
      {words.trim() ? (
        <PermissionSearchResults words={words} />
      ) : (
        <>
          {own.length > 0 && (
            <RoleGroup title={t('roles.own', 'Your own roles')}>
              {own.map((role) => (
                <RoleRow
                  key={role.id}
                  mark={<ColorDot color={role.color} />}
                  name={role.name}
                  description={
                    role.approvesEverything ? t('roles.approvesEverything', 'Decides about all approvals') : undefined
                  }
                  levels={role.permissions}
                  members={holders(role.id)}
                  listHref={hrefOf(role.id)}
                  onEdit={() => setOpened({ act: 'edit', role })}
                  onDelete={() => setOpened({ act: 'delete', role })}
                />
              ))}
            </RoleGroup>
          )}
          {roleCategories.map(({ id, label, roles }) => (
            <RoleGroup key={id} title={t(label.key, label.english)}>
              {roles.map((role) => {
                const { icon: Icon, tone, description } = roleLooks[role]
                return (
                  <RoleRow
                    key={role}
                    mark={<Icon size={16} className={toneClasses[tone].text} aria-hidden />}
                    name={t(roleLabels[role].key, roleLabels[role].english)}
                    description={t(description.key, description.english)}
                    levels={levelsOfRole({ role })}
                    members={holders(role)}
                    listHref={hrefOf(role)}
                  />
                )
              })}
            </RoleGroup>
          ))}
        </>
      )}
      {opened?.act === 'create' && <RoleDialog onClose={close} />}
      {opened?.act === 'edit' && <RoleDialog role={opened.role} onClose={close} />}
      {opened?.act === 'delete' && (
        <RoleRemovalDialog role={opened.role} count={holders(opened.role.id).length} onClose={close} />
      )}
    </>
  )
}

function RoleGroup({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="mb-8">
      <h2 className="border-b pb-2 text-sm font-semibold">{title}</h2>
      <ul>{children}</ul>
    </section>
  )
}
