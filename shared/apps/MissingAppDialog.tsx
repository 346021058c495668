import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { useAppSwitch } from './useAppSwitch'
import { useAppWaitlist } from './useAppWaitlist'

type Props = { app: { id: string; name: string; description: string | null }; onClose: () => void }

/** An app that the workspace has not switched on: administrators do that here, everybody else asks them for it. */
export function MissingAppDialog(props: Props) {
  const { isAdminOrOwner } = useModuleAccess()
  return isAdminOrOwner ? <SwitchOnDialog {...props} /> : <AppRequestDialog {...props} />
}

function SwitchOnDialog({ app, onClose }: Props) {
  const { t } = useTranslation('common')
  const save = useAppSwitch()
  const switchOn = () =>
    save.mutate(
      { appId: app.id, enabled: true },
      {
        onSuccess: () => {
          onClose()
          showToast({ title: t('apps.isOn', '{{app}} is switched on for everyone', { app: app.name }) })
        },
      },
    )
  return (
    <Dialog
      title={t('apps.switchOn', 'Switch on {{app}}', { app: app.name })}
      text={app.description ?? undefined}
      size="sm"
      onClose={onClose}
      action={{ label: t('apps.switchItOn', 'Switch on'), onClick: switchOn, loading: save.isPending }}
    >
      <p className="text-sm text-muted-foreground">
        {t('apps.switchOnText', 'Everyone in the workspace gets it, with the rights that they have.')}
      </p>
    </Dialog>
  )
}

/** Tells the administrators that somebody misses an app. */
function AppRequestDialog({ app, onClose }: Props) {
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
