import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { useToday } from '~/shared/ui/useToday'
import { requestApproval, type ApprovalWish } from './approvalByEntity'
import { refreshApprovals } from './approvalsData'

type Props = Omit<ApprovalWish, 'workspaceId' | 'userId' | 'message' | 'until'> & {
  /** What it is about; that it cannot be done without a yes, unless said otherwise. */
  text?: string
  onClose: () => void
}

/** Asks for a yes. Where `approverIds` proposes people, whoever asks may choose others. */
export function RequestApprovalDialog({ onClose, approverIds, text, ...wish }: Props) {
  const { t } = useTranslation('common')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const queryClient = useQueryClient()
  const people = useWorkspacePeople().filter(({ id }) => id !== userId)
  const today = useToday()
  const form = useForm({ message: '', people: approverIds ?? [], until: null as string | null }, ({ until }) => ({
    until: until !== null && until < today && t('approval.untilPast', 'This day has passed'),
  }))
  const request = useMutation({
    mutationFn: () => {
      const { message, people: asked, until } = form.values
      return requestApproval({ ...wish, workspaceId, userId, message, until, approverIds: asked })
    },
    onSuccess: () => {
      void refreshApprovals(queryClient)
      showToast({
        title: t('approval.requested', 'Approval requested'),
        text: t('approval.requestedText', 'You are told as soon as somebody has decided'),
      })
      onClose()
    },
    meta: { failureTitle: t('approval.notRequested', 'The approval could not be requested') },
  })
  return (
    <Dialog
      size="sm"
      title={t('approval.request', 'Request approval')}
      text={text ?? t('approval.requestText', '{{name}} needs an approval first.', { name: wish.name })}
      onClose={onClose}
      action={{
        label: t('approval.request', 'Request approval'),
        loading: request.isPending,
        onClick: () => form.check() && request.mutate(),
      }}
    >
      <div className="grid gap-4">
        <Textarea
          {...form.field('message')}
          label={text ? t('approval.note', 'Message') : t('approval.message', 'What do you need it for?')}
          maxLength={1000}
        />
        {approverIds && (
          <PersonPicker
            multiple
            {...form.field('people')}
            label={t('approval.who', 'Who decides')}
            placeholder={t('approval.administrators', 'Administrators')}
            people={people}
          />
        )}
        <DatePicker {...form.field('until', 'at once')} label={t('approval.until', 'Answer by')} />
      </div>
    </Dialog>
  )
}
