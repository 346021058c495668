import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { createMailbox, hasMailbox, mailboxDomainsQuery, type NewMailbox } from './mailboxesData'

type Props = { onClose: () => void; onMade?: (id: string) => void }

const shortest = 10

/** Makes a mailbox: one's own, and as an administrator also those of the team and of colleagues. */
export function NewMailboxDialog({ onClose, onMade }: Props) {
  const { t } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const { isAdmin } = useCurrentWorkspace()
  const { members } = useWorkspaceMembers()
  const { data: domains = [] } = useQuery(mailboxDomainsQuery(workspaceId))
  const [local, setLocal] = useState('')
  const [chosenDomain, setDomain] = useState<string>()
  const [displayName, setDisplayName] = useState('')
  const [isShared, setShared] = useState(false)
  const [owner, setOwner] = useState<string>(userId)
  const [quotaMb, setQuota] = useState<number | null>(null)
  const [confirmation, setConfirmation] = useState('')
  const [justification, setJustification] = useState('')
  const [isChecked, setChecked] = useState(false)
  const domain = chosenDomain ?? domains[0]
  const name = local.trim().toLowerCase()
  const { mutate, isPending, error } = useMutation({
    mutationFn: async (mailbox: NewMailbox) => {
      const { emailAddress: email } = mailbox
      if (await hasMailbox(workspaceId, email)) {
        throw new Error(t('accounts.alreadyExists', '{{email}} already exists.', { email }))
      }
      return createMailbox(workspaceId, mailbox)
    },
    meta: { tellsFailure: true },
    onSuccess: async ({ id }, { emailAddress }) => {
      await queryClient.invalidateQueries({ queryKey: ['mail-mailboxes'] })
      await queryClient.invalidateQueries({ queryKey: ['mail-storage'] })
      onClose()
      showToast({ title: t('mailboxMade', '{{address}} is ready', { address: emailAddress }) })
      onMade?.(id)
    },
  })
  const problems = {
    local: /^[^\s@<>()",:;\\]+$/.test(name) ? undefined : t('localProblem', 'Write what stands before the @'),
    confirmation:
      isShared && confirmation.trim().toLowerCase() !== name
        ? t('confirmProblem', 'Type "{{name}}" to confirm this mailbox will be visible to everyone in the workspace.', {
            name,
          })
        : undefined,
    justification:
      isShared && justification.trim().length < shortest
        ? t(
            'accounts.justificationError',
            'Add a justification (10+ characters) so other admins understand why this shared mailbox exists.',
          )
        : undefined,
  }
  const create = () => {
    setChecked(true)
    if (!domain || Object.values(problems).some(Boolean)) return
    mutate({
      emailAddress: `${name}@${domain}`,
      displayName: displayName.trim() || undefined,
      mailboxType: isShared ? 'shared' : 'personal',
      quotaMb: quotaMb ?? undefined,
      ...(isShared ? { justification: justification.trim() } : owner !== userId && { userId: owner }),
    })
  }
  return (
    <Dialog
      title={t('newMailbox', 'New Mailbox')}
      onClose={onClose}
      action={{ label: t('createMailbox', 'Create mailbox'), onClick: create, loading: isPending, disabled: !domain }}
    >
      <div className="grid gap-4">
        <div className="grid grid-cols-2 items-start gap-2">
          <TextField
            label={t('address', 'Address')}
            value={local}
            onChange={setLocal}
            autoCapitalize="none"
            required
            problem={isChecked ? problems.local : undefined}
          />
          <Select
            label={t('domain', 'Domain')}
            value={domain ?? null}
            onChange={(value) => setDomain(value ?? undefined)}
            options={domains.map((one) => ({ value: one, label: `@${one}` }))}
          />
        </div>
        <TextField
          label={t('displayName', 'Name')}
          help={t('displayNameHelp', 'Stands beside the address in mail from here')}
          value={displayName}
          onChange={setDisplayName}
        />
        {isAdmin && (
          <Switch
            label={t('sharedMailbox', 'For the whole team')}
            help={t('sharedMailboxHelp', 'Everybody in the workspace reads and answers its mail')}
            value={isShared}
            onChange={setShared}
          />
        )}
        {isAdmin && !isShared && (
          <Select
            label={t('owner', 'Owner')}
            value={owner}
            onChange={(value) => setOwner(value ?? userId)}
            options={members.map(({ user_id, display_name }) => ({ value: user_id, label: display_name }))}
          />
        )}
        {isShared && (
          <>
            <TextField
              label={t('confirmName', 'Type “{{name}}” to confirm', { name: name || '…' })}
              value={confirmation}
              onChange={setConfirmation}
              autoCapitalize="none"
              required
              problem={isChecked ? problems.confirmation : undefined}
            />
            <Textarea
              label={t('justification', 'Why the team needs it')}
              value={justification}
              onChange={setJustification}
              required
              problem={isChecked ? problems.justification : undefined}
            />
          </>
        )}
        {isAdmin && (
          <NumberField
            label={t('quota', 'Room for files')}
            help={t('quotaHelp', 'Empty for no limit')}
            unit="MB"
            min={1}
            decimals={0}
            value={quotaMb}
            onChange={setQuota}
          />
        )}
        {error && (
          <p role="alert" className="text-sm text-red-text">
            {error.message || t('accounts.createMailboxFailed', 'Failed to create mailbox.')}
          </p>
        )}
      </div>
    </Dialog>
  )
}
