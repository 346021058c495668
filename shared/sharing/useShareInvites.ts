import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { inviteGroupsQuery } from '~/packages/core/people/groupsData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import {
  addEmailChips,
  addressProblem,
  grantRequestOf,
  recipientOf,
  type AddressProblem,
  type Recipient,
  type ShareGrant,
  type ShareGrantRequest,
} from './recipients'

/** Words of the shared thing's own module, in place of the general ones. */
export type ShareWords = {
  problems?: Partial<Record<AddressProblem, string>>
  /** After people were given access without being told. */
  done?: string
  /** After a group alone was given access. */
  groupDone?: (group: string) => string
  groupFailed?: string
}

type Options = {
  grants: ShareGrant[]
  role: string
  onGrant: (request: ShareGrantRequest) => Promise<unknown>
  words?: ShareWords
  isQuiet?: boolean
  /** Colleagues come in by other ways. Who has access already may be told again. */
  isOutside?: boolean
}

/** The invitations that a person puts together in the sharing dialog. */
export function useShareInvites({ grants, role, onGrant, words, isQuiet = false, isOutside = false }: Options) {
  const { t } = useTranslation('common')
  const { members } = useWorkspaceMembers()
  const workspaceId = useWorkspaceId()
  const { data: groups = [] } = useQuery({ ...inviteGroupsQuery(workspaceId), enabled: workspaceId !== '' })
  const ownEmail = useAuthUser().user?.email
  const [listed, setRecipients] = useState<Recipient[]>([])
  // Colleagues are known as such also when their names arrive after their address.
  const recipients = listed.map((one) => (one.kind === 'email' ? recipientOf(one.email, members) : one))
  const known = { ownEmail, recipients, grants: isOutside ? [] : grants, colleagues: isOutside ? members : undefined }
  const [text, setText] = useState('')
  const [problem, setProblem] = useState<string>()
  const [notify, setNotify] = useState(!isQuiet)
  const [message, setMessage] = useState('')

  /** What is wrong with an address, in words. */
  function validateInviteEmail(address: string): string | undefined {
    const email = address.trim().toLowerCase()
    const found = addressProblem(email, known)
    if (!found) return undefined
    const texts: Record<AddressProblem, string> = {
      invalid: t('sharing.invalidEmail', 'Invalid email address'),
      colleague: t('sharing.isColleague', '{{email}} is a colleague', { email }),
      own: t('sharing.alreadyHaveAccess', 'You already have access'),
      listed: t('sharing.alreadyInInviteList', '{{email}} is already in the invite list', { email }),
      'has access': t('sharing.alreadyHasAccess', '{{email}} already has access', { email }),
    }
    return words?.problems?.[found] ?? texts[found]
  }

  /** The list with what is typed or pasted; undefined while some of that is no good address, which stays in the field. */
  function addInviteEmail(typed = text): Recipient[] | undefined {
    const added = addEmailChips(typed, members, known)
    const [first] = added.refused
    setProblem(first && validateInviteEmail(first))
    setRecipients(added.recipients)
    setText(added.refused.join(', '))
    return first ? undefined : added.recipients
  }

  const sending = useMutation({
    meta: { tellsFailure: true },
    mutationFn: async (wanted: Recipient[]) => {
      const failed: { recipient: Recipient; error: unknown }[] = []
      for (const recipient of wanted) {
        // One after the other: each may write a mail.
        // oxlint-disable-next-line no-await-in-loop
        await onGrant(grantRequestOf(recipient, { role, notify, message })).catch((error: unknown) =>
          failed.push({ recipient, error }),
        )
      }
      return failed
    },
    onSuccess: (failed, wanted) => {
      const count = wanted.length - failed.length
      const group = wanted.length === 1 && wanted[0]?.kind === 'group' ? wanted[0].name : undefined
      if (failed[0]) {
        const title = (group && words?.groupFailed) ?? t('sharing.notShared', 'Not everyone could be given access')
        showToast({ kind: 'error', title, text: reasonOf(failed[0].error) })
      }
      // Whoever got no access stays in the list, for another try.
      setRecipients(failed.map(({ recipient }) => recipient))
      if (count === 0) return
      setText('')
      setMessage('')
      const shared = t('sharing.sharedWithCount', {
        count,
        defaultValue_one: 'Shared with {{count}} recipient',
        defaultValue_other: 'Shared with {{count}} recipients',
      })
      const done = notify ? shared : (words?.done ?? t('sharing.accessUpdated', 'Access updated'))
      showToast({ title: (group && words?.groupDone?.(group)) ?? done })
    },
  })

  function sendShareInvites(): void {
    const wanted = addInviteEmail()
    if (!wanted?.length || sending.isPending) return
    sending.mutate(wanted)
  }

  return {
    members: isOutside ? [] : members.filter((member) => member.email && member.email !== ownEmail),
    groups: isOutside ? [] : groups,
    recipients,
    setRecipients,
    text,
    setText: (typed: string) => {
      setText(typed)
      setProblem(undefined)
    },
    problem,
    addInviteEmail,
    notify,
    setNotify,
    message,
    setMessage,
    sendShareInvites,
    isSending: sending.isPending,
  }
}
