import { Ellipsis, KeyRound, Link as LinkIcon, LogOut, Mail, MailCheck, UserMinus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { Member } from '~/packages/core/people/membersData'
import { heldRole } from '~/packages/core/rights/heldRole'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { AccessTable } from '~/app/src/settings/team/roles/AccessTable'
import { useLevels } from '~/app/src/settings/team/roles/useLevels'
import { MemberDevices } from '~/shared/devices/MemberDevices'
import { RemovalDialog } from '~/shared/people/RemovalDialog'
import { useMemberChanges } from '~/shared/people/useMemberChanges'
import { useReasonToStay } from '~/shared/people/useReasonToStay'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { LastActive } from './LastActive'
import { MemberProperties } from './MemberProperties'
import { useMemberActions } from './useMemberActions'

/** One person of the team beside the list; on a phone a page of their own. */
export function MemberSheet({ member, onClose }: { member: Member; onClose: () => void }) {
  const { t } = useTranslation('ui-settings')
  const isPhone = !useMatchMedia('(min-width: 48rem)')
  const isSelf = member.user_id === useUserId()
  const { isOwner } = useUserRole()
  const { levelsOf, levelsOfRole } = useLevels()
  const actions = useMemberActions(member)
  const { setLevel, resetPassword, welcome, newAddress, confirmAgain, copyLink } = actions
  const changes = useMemberChanges()
  const reasonToStay = useReasonToStay(isSelf ? member : undefined)
  const [isLeaving, setLeaving] = useState(false)
  const isProtected = heldRole(member) === 'owner' && !isOwner
  const name = member.display_name

  return (
    <Sheet
      title={name}
      isModal={isPhone}
      onClose={onClose}
      actions={
        !isProtected && (
          <DropdownMenu
            align="end"
            trigger={<IconButton icon={Ellipsis} label={t('team.actionsFor', 'Actions for {{name}}', { name })} />}
            entries={[
              !isSelf && {
                label: t('team.welcome', 'Send welcome email'),
                icon: Mail,
                disabled: welcome.isPending,
                onSelect: () => welcome.mutate(),
              },
              newAddress !== undefined && {
                label: t('team.confirmAgain', 'Send confirmation again'),
                icon: MailCheck,
                disabled: confirmAgain.isPending,
                onSelect: () => confirmAgain.mutate(),
              },
              newAddress !== undefined && {
                label: t('team.copyLink', 'Copy confirmation link'),
                icon: LinkIcon,
                disabled: copyLink.isPending,
                onSelect: () => copyLink.mutate(),
              },
              !isSelf && {
                label: t('team.resetPassword', 'Send password reset'),
                icon: KeyRound,
                disabled: resetPassword.isPending,
                onSelect: async () => {
                  const isSure = await askToConfirm({
                    title: t('team.resetOne', 'Reset the password of {{name}}?', { name }),
                    text: t('team.resetOneText', 'An email with a link to a new one goes to {{email}}.', member),
                    action: t('team.resetPassword', 'Send password reset'),
                  })
                  if (isSure) resetPassword.mutate()
                },
              },
              'line',
              reasonToStay
                ? { ...reasonToStay, icon: LogOut, disabled: true }
                : {
                    label: isSelf
                      ? t('team.leaveWorkspace', 'Leave Workspace')
                      : t('team.remove', 'Remove from workspace'),
                    icon: isSelf ? LogOut : UserMinus,
                    danger: true,
                    onSelect: () => setLeaving(true),
                  },
            ]}
          />
        )
      }
    >
      <div className="flex items-center gap-3 px-4 pt-4 pb-2">
        <Avatar name={name} url={member.avatar_url} size={36} />
        <p className="min-w-0 text-sm">
          <span className="block truncate font-medium">{member.profile?.job_title || member.email}</span>
          <span className="block text-xs text-muted-foreground">
            <LastActive member={member} label={t('team.lastActive', 'Last active')} />
          </span>
        </p>
      </div>
      <MemberProperties member={member} isSelf={isSelf} isProtected={isProtected} changes={changes} actions={actions} />
      <section className="border-t px-4 py-4">
        <h3 className="mb-1 text-sm font-semibold">{t('team.access.title', 'Access')}</h3>
        <p className="mb-3 text-xs text-muted-foreground">
          {isSelf
            ? t('team.access.own', 'Another administrator can change yours.')
            : t('team.access.text', 'Comes with the role. What you change here is an exception for this person.')}
        </p>
        <AccessTable
          label={t('team.accessOf', 'Access of {{name}}', { name })}
          levels={levelsOf(member)}
          base={levelsOfRole(member)}
          onChange={isSelf || isProtected ? undefined : (module, level) => setLevel.mutate({ module, level })}
        />
      </section>
      <section className="border-t px-4 py-4">
        <h3 className="mb-1 text-sm font-semibold">{t('team.devices', 'Devices')}</h3>
        <MemberDevices userId={member.user_id} />
      </section>
      {isLeaving && (
        <RemovalDialog member={member} isSelf={isSelf} onDone={onClose} onClose={() => setLeaving(false)} />
      )}
    </Sheet>
  )
}
