import { Check, Ellipsis, Forward, Hand } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Textarea } from '~/shared/ui/Textarea'
import type { Approval } from './approvals'
import { useApprovalActions } from './useApprovalActions'

/** Yes or no, with the ways to take it over from others or to hand it on. For those who may decide. */
export function ApprovalActionPanel({ approval }: { approval: Approval }) {
  const { t } = useTranslation('essentials')
  const userId = useUserId()
  const people = useWorkspacePeople()
  const act = useApprovalActions()
  const [chosen, setChosen] = useState<'reject' | 'reassign'>()
  const [reason, setReason] = useState('')
  const [person, setPerson] = useState<string | null>(null)
  const { id: approvalId, requested_by, approver_ids } = approval
  const isMineAlone = approver_ids?.length === 1 && approver_ids[0] === userId
  const isDoing = (action: string) => act.isPending && act.variables.action === action
  const close = () => {
    setChosen(undefined)
    setReason('')
    setPerson(null)
  }
  const cancel = (
    <Button variant="ghost" onClick={close}>
      {t('common:cancel', 'Cancel')}
    </Button>
  )

  if (chosen === 'reject') {
    return (
      <form
        className="grid w-full gap-3"
        onSubmit={(event) => {
          event.preventDefault()
          act.mutate({ approvalId, action: 'reject', reason: reason.trim() }, { onSuccess: close })
        }}
      >
        <Textarea autoFocus label={t('approvals.reason', 'Reason')} value={reason} onChange={setReason} />
        <div className="flex justify-end gap-2">
          {cancel}
          <Button type="submit" variant="danger" loading={act.isPending}>
            {t('approvals.reject', 'Reject')}
          </Button>
        </div>
      </form>
    )
  }
  if (chosen === 'reassign') {
    return (
      <div className="grid w-full gap-3">
        <PersonPicker
          label={t('approvals.handOnTo', 'Pass on to')}
          people={people.filter(({ id }) => id !== userId && id !== requested_by)}
          value={person}
          onChange={setPerson}
        />
        <div className="flex justify-end gap-2">
          {cancel}
          <Button
            variant="primary"
            disabled={!person}
            loading={act.isPending}
            onClick={() =>
              person && act.mutate({ approvalId, action: 'reassign', approverIds: [person] }, { onSuccess: close })
            }
          >
            {t('approvals.handOn', 'Pass on')}
          </Button>
        </div>
      </div>
    )
  }
  return (
    <div className="flex w-full items-center gap-2">
      <DropdownMenu
        align="start"
        trigger={<IconButton icon={Ellipsis} label={t('common:more', 'More')} />}
        entries={[
          !isMineAlone && {
            label: t('approvals.takeOver', 'Take over'),
            text: t('approvals.takeOverText', 'It leaves the lists of the others who were asked'),
            icon: Hand,
            onSelect: () => act.mutate({ approvalId, action: 'claim' }),
          },
          {
            label: t('approvals.handOnChoice', 'Pass on to a colleague'),
            icon: Forward,
            onSelect: () => setChosen('reassign'),
          },
        ]}
      />
      <span className="flex-1" />
      <Button disabled={act.isPending} onClick={() => setChosen('reject')}>
        {t('approvals.reject', 'Reject')}
      </Button>
      <Button
        variant="primary"
        icon={Check}
        loading={isDoing('approve')}
        disabled={act.isPending}
        onClick={() => act.mutate({ approvalId, action: 'approve' })}
      >
        {t('approvals.approve', 'Approve')}
      </Button>
    </div>
  )
}
