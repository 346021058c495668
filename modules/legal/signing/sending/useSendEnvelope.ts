import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fetchEnvelope } from '~/modules/legal/signing/envelopesData'
import { useEnvelopes } from '~/modules/legal/signing/useEnvelopes'
import { browserZone, zonedWallTimeToDate } from '~/packages/core/calendar/zonedTime'
import { showFailure } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import { useUnloadQuestion } from '~/shared/ui/useUnloadQuestion'
import { prepareDocument } from './prepareDocument'

/** What somebody has chosen in the dialog. */
export type SendRequest = {
  sendNow: boolean
  scheduledDate?: string
  /** "09:30" */
  scheduledTime?: string
  timezone?: string
  emailSubject?: string
  emailMessage?: string
  signerInstructions?: string
  /** In which all are written to; without one each in their own. */
  language?: string
  expiresAfterDays: number
}

/** The instant at which a clock in the chosen zone shows that day and time. */
export const scheduledInstant = ({ scheduledDate, scheduledTime, timezone }: SendRequest): Date | undefined =>
  scheduledDate && scheduledTime
    ? zonedWallTimeToDate(scheduledDate, scheduledTime, timezone ?? browserZone())
    : undefined

/** Thrown where somebody has changed their mind before anything went out. */
export const stopped = new Error('Stopped')

/** Sends an envelope, or plans that, from wherever it is chosen. */
export function useSendEnvelope() {
  const { t } = useTranslation('esignature')
  const { updateEnvelope, sendEnvelope } = useEnvelopes()
  /** How much of the document is ready, from 0 to 1. */
  const [progress, setProgress] = useState<number>()
  const isStopped = useRef(false)
  // Until the server has taken it over, this page alone knows of it.
  useUnloadQuestion(progress !== undefined)
  const tell = (share: number) => {
    if (isStopped.current) throw stopped
    // The page behind may be long, and is laid out anew with each step.
    setProgress(Math.round(share * 20) / 20)
  }

  async function send(id: string, request: SendRequest): Promise<void> {
    try {
      isStopped.current = false
      tell(0)
      const envelope = await fetchEnvelope(id)
      await prepareDocument(envelope, tell)
      tell(1)
      const { emailSubject, emailMessage, signerInstructions, expiresAfterDays, language, timezone = null } = request
      const updates = {
        expires_after_days: expiresAfterDays,
        email_subject: emailSubject ?? null,
        email_message: emailMessage ?? null,
        signer_instructions: signerInstructions ?? null,
        language: language ?? null,
      }
      if (!request.sendNow) {
        const instant = scheduledInstant(request)
        if (!instant) throw new Error(t('chooseTime', 'Choose a day and a time'))
        const scheduled = {
          scheduled_send_at: instant.toISOString(),
          scheduled_timezone: timezone,
          status: 'scheduled',
        }
        await updateEnvelope({ id, updates: { ...updates, ...scheduled } })
        showToast({
          title: t('i18n.envelopeScheduledItWillBeSent', 'Envelope scheduled! It will be sent at the specified time.'),
        })
        return
      }
      await updateEnvelope({ id, updates })
      const { copies } = await sendEnvelope(id)
      showToast({
        title: envelope.is_bulk_send
          ? t('copiesBegun', {
              count: copies,
              defaultValue_one: '{{count}} person gets their copy now',
              defaultValue_other: '{{count}} people get their copies now',
            })
          : t(
              'i18n.envelopeSentSuccessfullyRecipientsWillReceive',
              'Envelope sent successfully! Recipients will receive email notifications.',
            ),
      })
    } catch (error) {
      if (error === stopped) throw error
      console.error('Error sending envelope:', error)
      showFailure(error, t('i18n.failedToSendEnvelope', 'Failed to send envelope'))
      throw error
    } finally {
      setProgress(undefined)
    }
  }
  return { send, progress, stop: () => void (isStopped.current = true) }
}
