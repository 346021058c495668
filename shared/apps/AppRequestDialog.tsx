import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { useAppWaitlist } from './useAppWaitlist'

type Props = { app: { id: string; name: string; description: string | null }; onClose: () => void }

/** Tells the administrators that somebody misses an app. */
export function AppRequestDialog({ app, onClose }: Props) {
  const { t } = useTranslation('common')
  const { myRequest, totalRequests, joinWaitlist, isJoining } = useAppWaitlist(app.id)
  const [note, setNote] = useState<string>()
  const ask = () =>
    joinWaitlist(note?.trim() || undefined, {
      onSuccess: () => {
        onClose()
        showToast({ title: t('apps.asked', 'Your administrators have been notified') })
      },
    })
  return (
    <Dialog
      title={t('apps.askFor', 'Ask for {{app}}', { app: app.name })}
      text={app.description ?? undefined}
      size="sm"
      onClose={onClose}
      action={{ label: t('apps.ask', 'Ask for it'), onClick: ask, loading: isJoining }}
    >
      <Textarea
        label={t('apps.reason', 'What do you need it for?')}
        value={note ?? myRequest?.user_note ?? ''}
        onChange={setNote}
        help={
          totalRequests > 0
            ? t('apps.waiting', {
                count: totalRequests,
                defaultValue_one: '{{count}} person has asked',
                defaultValue_other: '{{count}} people have asked',
              })
            : undefined
        }
      />
    </Dialog>
  )
}
