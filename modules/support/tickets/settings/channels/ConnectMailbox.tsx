import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import {
  addDepartmentMailbox,
  type DepartmentMailbox,
  setPrimaryDepartmentMailbox,
} from '~/shared/mail/departmentMailboxes'
import { useEligibleDepartmentMailboxes } from '~/modules/mail/services/useDepartmentMailboxes'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'

/** Lets a shared mailbox serve support. The first one is what answers come from; the others can become it. */
export function ConnectMailbox({ connected }: { connected: DepartmentMailbox[] }) {
  const { t } = useTranslation('support')
  const { data: eligible = [] } = useEligibleDepartmentMailboxes()
  const workspaceId = useWorkspaceId()
  const refresh = useTableRefresh()
  const [chosen, setChosen] = useState<string | null>(null)
  const open = eligible.filter(({ id }) => !connected.some(({ mailbox }) => mailbox?.id === id))
  const connectSupportMailbox = useMutation({
    mutationFn: async (mailbox: (typeof open)[number]) => {
      const place = { department: 'support', mailboxId: mailbox.id }
      if (connected.length === 0) await setPrimaryDepartmentMailbox(workspaceId, place)
      else await addDepartmentMailbox(workspaceId, place.department, place.mailboxId)
    },
    onSuccess: (_, { email_address: email }) => {
      setChosen(null)
      const title = t('sharedMailbox.connectedSuccess', 'Connected {{email}} as your support inbox', { email })
      const hint = t(
        'sharedMailbox.addedAsReplyFrom',
        'Added as a reply-from address. Set it as default in the Reply-From Addresses section below.',
      )
      showToast({ title, text: connected.length > 0 ? hint : undefined })
    },
    meta: { failureTitle: t('sharedMailbox.failedToConnect', 'Failed to connect mailbox:') },
    onSettled: () => refresh('workspace_department_mailboxes'),
  })
  if (open.length === 0) return null
  return (
    <div className="flex items-end gap-2">
      <div className="min-w-0 flex-1">
        <Select
          label={t('sharedMailbox.choose', 'Mailbox')}
          options={open.map(({ id, email_address }) => ({ value: id, label: email_address }))}
          value={chosen}
          onChange={setChosen}
        />
      </div>
      <Button
        disabled={!chosen}
        loading={connectSupportMailbox.isPending}
        onClick={() => {
          const mailbox = open.find(({ id }) => id === chosen)
          if (mailbox) connectSupportMailbox.mutate(mailbox)
        }}
      >
        {t('sharedMailbox.connect', 'Connect')}
      </Button>
    </div>
  )
}
