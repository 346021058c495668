import { useMutation } from '@tanstack/react-query'
import { CircleOff, Copy, Megaphone, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jobStatus, shareText, type Requisition } from '~/modules/people/recruitment/recruitment'
import { useJobChanges } from '~/modules/people/recruitment/useRecruitment'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { writeMoney } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { showToast } from '~/shared/ui/showToast'

const ZapierDialog = promptPart(() => import('./ZapierDialog').then((file) => file.ZapierDialog))

/** What can be done with a job ad, in the list and on its page. */
export function JobMenu({ job, onDeleted }: { job: Requisition; onDeleted?: () => void }) {
  const { t, i18n } = useTranslation('recruitment')
  const { currentWorkspace } = useCurrentWorkspace()
  const { change, remove } = useJobChanges()
  const [isSending, setSending] = useState(false)
  const status = jobStatus(job.status)
  const share = useMutation({
    mutationFn: async () => {
      const bonus = job.referral_bonus ? writeMoney(job.referral_bonus, job.salary_currency, i18n.language) : ''
      const isCopied = await copyTextToClipboard(shareText(job, currentWorkspace?.name ?? '', bonus))
      showToast(
        isCopied
          ? { title: t('share.copied', 'Job copied — paste it anywhere to share') }
          : {
              kind: 'error',
              title: t('share.error', 'Error'),
              text: t('share.notCopied', 'Could not copy to clipboard'),
            },
      )
    },
  })
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('job.deleteTitle', 'Delete “{{name}}”?', { name: job.title }),
      text: t('job.deleteText', 'Its candidates and their offers go with it. This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(job.id, { onSuccess: onDeleted })
  }
  return (
    <>
      <MoreMenu
        name={job.title}
        entries={[
          status !== 'published' && {
            label: t('job.publish', 'Publish'),
            icon: Megaphone,
            onSelect: () => change.mutate({ id: job.id, status: 'published' }),
          },
          status === 'published' && {
            label: t('job.close', 'Close'),
            icon: CircleOff,
            onSelect: () => change.mutate({ id: job.id, status: 'closed' }),
          },
          { label: t('share.copy', 'Copy a text to share'), icon: Copy, onSelect: () => share.mutate() },
          { label: t('zapier.open', 'Send to Zapier'), icon: Send, onSelect: () => setSending(true) },
          'line',
          { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask() },
        ]}
      />
      {isSending && <ZapierDialog job={job} onClose={() => setSending(false)} />}
    </>
  )
}
