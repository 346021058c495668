import { useMutation, useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { deletionWords } from './deletionWords'
import { WithdrawDeletion } from './WithdrawDeletion'
import { followDeletionLink, type AskedDeletion } from './workspaceDeletion'

/** Behind the mailed link: nothing happens before the button is pressed, as mail programs follow links by themselves. */
export function ConfirmDeletionScreen() {
  const { t } = useTranslation('ui-settings')
  const [search] = useSearchParams()
  const token = search.get('token') ?? ''
  const asked = useQuery({
    queryKey: ['workspace-deletion', 'link', token],
    queryFn: () => followDeletionLink(token, false),
    retry: false,
    meta: { tellsFailure: true },
  })
  return (
    <Page title={t('workspace.dangerZone.tab', 'Delete workspace')}>
      {asked.isError ? (
        <EmptyState
          icon={Trash2}
          title={t('workspace.dangerZone.useless', 'This link no longer works')}
          text={t(
            'workspace.dangerZone.uselessText',
            'It has expired, or the deletion was cancelled. Only an owner of the workspace can use it.',
          )}
        />
      ) : (
        <QueryView query={asked}>
          {(deletion) => <Deletion token={token} deletion={deletion} onChange={() => void asked.refetch()} />}
        </QueryView>
      )}
    </Page>
  )
}

type Props = { token: string; deletion: AskedDeletion; onChange: () => void }

function Deletion({ token, deletion, onChange }: Props) {
  const { t, i18n } = useTranslation('ui-settings')
  const { workspace_id, name, mode, status, delete_at } = deletion
  const confirm = useMutation({
    mutationFn: () => followDeletionLink(token, true),
    meta: { failureTitle: t('workspace.dangerZone.notDeleted', 'The workspace could not be deleted') },
    onSuccess: (answer) => {
      // The page still works in what is gone now.
      if (answer.status === 'deleting') location.assign('/home')
      else onChange()
    },
  })
  if (status === 'sent') {
    const { question, action } = deletionWords[mode]
    return (
      <EmptyState
        icon={Trash2}
        title={t('workspace.dangerZone.question', 'Delete {{name}}?', { name })}
        text={t(question.key, question.english)}
        actions={
          <Button variant="danger" loading={confirm.isPending} onClick={() => confirm.mutate()}>
            {t(action.key, action.english)}
          </Button>
        }
      />
    )
  }
  return (
    <EmptyState
      icon={Trash2}
      title={t('workspace.dangerZone.namedScheduled', '{{name}} is deleted on {{day}}', {
        name,
        day: delete_at ? new Date(delete_at).toLocaleDateString(i18n.language, { dateStyle: 'long' }) : '',
      })}
      text={t('workspace.dangerZone.scheduledText', 'Until then you can change your mind, and nothing is lost.')}
      actions={<WithdrawDeletion workspaceId={workspace_id} onDone={onChange} />}
    />
  )
}
