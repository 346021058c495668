import { useQuery } from '@tanstack/react-query'
import { BadgeCheck, Send } from 'lucide-react'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { failureText } from '~/shared/notices/showFailure'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import type { RecordingConsent } from '~/modules/meetings/services/recorder/recordingConsent'
import { consentRequestsQuery } from './consentData'

type Props = { contactId: string; consent: RecordingConsent | undefined }

/** Says whether a client has agreed to be recorded, and asks them by a text. */
export function ClientConsent({ contactId, consent }: Props) {
  const { t } = useTranslation('notes')
  const workspaceId = useWorkspaceId()
  const requests = useQuery(consentRequestsQuery(useUserId(), workspaceId))
  const open = requests.data?.find((one) => one.contact_id === contactId && one.status !== 'signed')
  const [typed, setTyped] = useState<string>()
  const [problem, setProblem] = useState<string>()
  const { data: known } = useQuery({
    queryKey: ['notetaker-phone', contactId],
    queryFn: async () => {
      const { data } = await backendClient.from('hub_contacts').select('phone').eq('id', contactId).maybeSingle()
      return data?.phone ?? ''
    },
  })
  const phone = typed ?? known ?? ''
  if (consent?.hasConsent)
    return (
      <output className="flex items-center gap-2 rounded-md bg-green-soft px-3 py-2 text-sm text-green-text">
        <BadgeCheck size={16} aria-hidden />
        {t('consent.onRecord', 'Consent is on record')}
      </output>
    )
  const send = async () => {
    setProblem(undefined)
    if (!phone.trim()) return setProblem(t('consent.numberless', 'Enter a phone number'))
    try {
      const request = { id: crypto.randomUUID(), workspace_id: workspaceId, contact_id: contactId, phone: phone.trim() }
      await callFunction('notetaker-send-consent', request)
      await requests.refetch()
    } catch (error) {
      setProblem(reasonOf(error) || failureText(error))
    }
  }
  return (
    <div className="grid gap-2 rounded-md border p-3 text-sm">
      <p>
        {t('consent.missing', 'There is no consent on record yet. Send a link to a page on which the client agrees.')}
      </p>
      <div className="flex items-end gap-2">
        <span className="min-w-0 flex-1">
          <PhoneField label={t('consent.phone', 'Phone number')} value={phone} onChange={setTyped} problem={problem} />
        </span>
        <Button icon={Send} onClick={send}>
          {open ? t('consent.sendAgain', 'Send again') : t('consent.send', 'Send link')}
        </Button>
      </div>
      <output className="text-xs text-muted-foreground">
        {open &&
          (open.status === 'opened'
            ? t('consent.opened', 'The client has opened the link')
            : t('consent.sent', 'The link is sent. This page notices when the client agrees'))}
      </output>
    </div>
  )
}
