import { useMutation } from '@tanstack/react-query'
import { Send } from 'lucide-react'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import type { ShareGrantRequest } from '~/shared/sharing/recipients'
import { Avatar } from '~/shared/ui/Avatar'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** Lets one more person look, with nothing but their address. */
export function InviteRow({ onGrant }: { onGrant: (request: ShareGrantRequest) => Promise<unknown> }) {
  const { t } = useTranslation('sharing')
  const userId = useUserId()
  const { members } = useWorkspaceMembers()
  const own = members.find(({ user_id }) => user_id === userId)
  const [text, setText] = useState('')
  const email = text.trim()
  const invite = useMutation({
    mutationFn: () => {
      const colleague = members.find((member) => member.email.toLowerCase() === email.toLowerCase())
      return onGrant({ email, role: 'viewer', notify: true, principalUserId: colleague?.user_id })
    },
    onSuccess: () => {
      showToast({ title: t('share.invitationSent', '{{email}} was invited as {{role}}', { email, role: 'viewer' }) })
      setText('')
    },
    meta: { failureTitle: t('share.notInvited', 'The invitation could not be sent') },
  })
  const send = () => {
    if (isEmail(email) && !invite.isPending) invite.mutate()
  }
  const add = t('share.addByEmail', 'Add by email')
  return (
    <div className="flex items-center gap-2">
      <Avatar name={own?.display_name ?? ''} url={own?.avatar_url} size={24} />
      <div className="min-w-0 flex-1">
        <TextField
          hideLabel
          label={add}
          placeholder={add}
          autoComplete="off"
          disabled={invite.isPending}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            event.preventDefault()
            send()
          }}
          value={text}
          onChange={setText}
        />
      </div>
      <span className="shrink-0 text-sm text-muted-foreground">{t('shareCollaboratorList.canView', 'can view')}</span>
      <IconButton
        icon={Send}
        label={t('share.sendInvitation', 'Send invitation')}
        loading={invite.isPending}
        disabled={!isEmail(email)}
        onClick={send}
      />
    </div>
  )
}
