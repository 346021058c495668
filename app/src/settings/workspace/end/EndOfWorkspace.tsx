import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { confirmNameMatches } from '~/packages/core/workspace/confirmName'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { deletionWords } from './deletionWords'
import { WithdrawDeletion } from './WithdrawDeletion'
import { deletionModes, deletionRequestQuery, requestWorkspaceDeletion, type DeletionMode } from './workspaceDeletion'

type Props = { workspace: { id: string; name: string } }

/** Where an owner deletes the workspace, in 30 days or for good at once. A mailed link has to say so again. */
export function EndOfWorkspace({ workspace }: Props) {
  const { t } = useTranslation('ui-settings')
  const request = useQuery(deletionRequestQuery(workspace.id))
  const [mode, setMode] = useState<DeletionMode>()
  return (
    <div className="max-w-form">
      <QueryView query={request}>
        {(pending) =>
          pending ? (
            <PendingDeletion workspaceId={workspace.id} pending={pending} />
          ) : (
            deletionModes.map((one) => {
              const { when, meaning, action } = deletionWords[one]
              return (
                <FormSection
                  key={one}
                  columns={1}
                  title={t(when.key, when.english)}
                  text={t(meaning.key, meaning.english)}
                >
                  <div>
                    <Button variant={one === 'standard' ? 'secondary' : 'danger'} onClick={() => setMode(one)}>
                      {t(action.key, action.english)}
                    </Button>
                  </div>
                </FormSection>
              )
            })
          )
        }
      </QueryView>
      {mode && <AskForDeletion workspace={workspace} mode={mode} onClose={() => setMode(undefined)} />}
    </div>
  )
}

/** Sends the mail with the link, the first time or again. */
function useDeletionMail(workspaceId: string) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (wish: { mode: DeletionMode; confirmName: string; resend: boolean }) =>
      requestWorkspaceDeletion({ workspaceId, ...wish }),
    meta: { failureTitle: t('workspace.dangerZone.failedToSendConfirmation', 'Failed to send confirmation') },
    onSuccess: async ({ sentTo }, { mode }) => {
      await queryClient.invalidateQueries({ queryKey: ['workspace-deletion'] })
      const { afterMail } = deletionWords[mode]
      showToast({
        title: t('workspace.dangerZone.confirmationSentTo', 'Check your email — confirmation sent to {{sentTo}}', {
          sentTo,
        }),
        text: t(afterMail.key, afterMail.english),
      })
    },
  })
}

function AskForDeletion({ workspace, mode, onClose }: Props & { mode: DeletionMode; onClose: () => void }) {
  const { t } = useTranslation('ui-settings')
  const [typed, setTyped] = useState('')
  const send = useDeletionMail(workspace.id)
  const confirmName = typed.trim()
  return (
    <Dialog
      size="sm"
      title={t('workspace.dangerZone.title', 'Delete {{name}}', { name: workspace.name })}
      text={t('workspace.dangerZone.mailFirst', 'We first send you an email. Only the link in it deletes anything.')}
      onClose={onClose}
      action={{
        label: t('workspace.dangerZone.send', 'Send email'),
        danger: true,
        loading: send.isPending,
        disabled: !confirmNameMatches(typed, workspace.name),
        onClick: () => send.mutate({ mode, confirmName, resend: false }, { onSuccess: onClose }),
      }}
    >
      <TextField
        label={t('workspace.dangerZone.typeName', 'Type the name of the workspace')}
        placeholder={workspace.name}
        autoComplete="off"
        spellCheck={false}
        value={typed}
        onChange={setTyped}
      />
    </Dialog>
  )
}

type Pending = {
  mode: string
  status: string
  sent_to: string | null
  expires_at: string | null
  delete_at: string | null
}

function PendingDeletion({ workspaceId, pending }: { workspaceId: string; pending: Pending }) {
  const { t, i18n } = useTranslation('ui-settings')
  const send = useDeletionMail(workspaceId)
  const { status, sent_to, expires_at, delete_at } = pending
  const mode = pending.mode === 'standard' ? 'standard' : 'gdpr_immediate'
  const write = (at: string | null, options: Intl.DateTimeFormatOptions) =>
    at ? new Date(at).toLocaleString(i18n.language, options) : ''
  if (status === 'sent') {
    return (
      <FormSection
        columns={1}
        title={t('workspace.dangerZone.waiting', 'Waiting for your confirmation')}
        text={t('workspace.dangerZone.waitingText', 'We sent a link to {{address}}. It works until {{time}}.', {
          address: sent_to,
          time: write(expires_at, { dateStyle: 'medium', timeStyle: 'short' }),
        })}
      >
        <div className="flex gap-2">
          <Button loading={send.isPending} onClick={() => send.mutate({ mode, confirmName: '', resend: true })}>
            {t('workspace.dangerZone.sendAgain', 'Send again')}
          </Button>
          <WithdrawDeletion workspaceId={workspaceId} />
        </div>
      </FormSection>
    )
  }
  return (
    <FormSection
      columns={1}
      title={t('workspace.dangerZone.scheduled', 'This workspace is deleted on {{day}}', {
        day: write(delete_at, { dateStyle: 'long' }),
      })}
      text={t('workspace.dangerZone.scheduledText', 'Until then you can change your mind, and nothing is lost.')}
    >
      <div>
        <WithdrawDeletion workspaceId={workspaceId} />
      </div>
    </FormSection>
  )
}
