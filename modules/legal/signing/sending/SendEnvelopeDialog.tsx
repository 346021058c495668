import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { envelopeEditorAddress } from '~/modules/legal/services/signing/envelopes'
import { CopiesTo, SignerLine, SigningSteps } from '~/modules/legal/signing/recipients/SigningSteps'
import { checkFieldsBeforeSend } from '~/modules/legal/signing/editor/checkFieldsBeforeSend'
import {
  clientSigners,
  envelopeQuery,
  openAgreementsQuery,
  type WholeEnvelope,
} from '~/modules/legal/signing/envelopesData'
import { browserZone, dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { comma } from '~/packages/core/languages/comma'
import { languageOfReader } from '~/packages/core/languages/languageFor'
import { fillSigningWords } from '~/packages/core/signing/signingMail'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { LetterLanguage } from '~/shared/customers/LetterLanguage'
import { useWrittenLanguage } from '~/shared/customers/useWrittenLanguage'
import { TimeZoneField } from '~/shared/people/TimeZoneField'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Progress } from '~/shared/ui/Progress'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { useNow } from '~/shared/ui/useNow'
import { useToday } from '~/shared/ui/useToday'
import { scheduledInstant, stopped, useSendEnvelope, type SendRequest } from './useSendEnvelope'

type Props = { id: string; onClose: () => void; onSent?: () => void }

/** Sends an envelope now or later, with what its mail says. It closes once that has worked. */
export function SendEnvelopeDialog(props: Props) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const { data: envelope, isError } = useQuery(envelopeQuery(props.id))
  const { settings } = useWorkspaceSettings()
  const problem = envelope
    ? checkFieldsBeforeSend(envelope.fields, clientSigners(envelope.signers), envelope.is_bulk_send ?? false)
    : isError && t('oneFailed', 'This envelope could not be loaded')
  if (problem) {
    return (
      <Dialog
        size="sm"
        title={t('notReady', 'Not ready to be sent')}
        text={problem}
        onClose={props.onClose}
        action={
          envelope
            ? { label: t('edit', 'Edit'), onClick: () => void navigate(envelopeEditorAddress(envelope.id)) }
            : undefined
        }
      />
    )
  }
  // The fields begin with what is stored, so they wait for it.
  return envelope ? <Form {...props} envelope={envelope} settings={settings} /> : null
}

type FormProps = Props & { envelope: WholeEnvelope; settings: Record<string, unknown> }

function Form({ id, onClose, onSent, envelope, settings }: FormProps) {
  const { t, i18n } = useTranslation('esignature')
  const { name: company = '' } = useCurrentWorkspace().currentWorkspace ?? {}
  /** What is known by now stands in it; the rest is filled in for each signer. */
  const usual = (key: string) =>
    fillSigningWords(typeof settings[key] === 'string' ? settings[key] : '', {
      signer_name: '{{signer_name}}',
      sender_name: '{{sender_name}}',
      company: typeof settings.branding_company_name === 'string' ? settings.branding_company_name : company,
      document_title: envelope.name,
    })
  const [mode, setMode] = useState<'now' | 'later'>('now')
  const [zone, setZone] = useState<string | null>(envelope.scheduled_timezone ?? browserZone())
  const planned = envelope.scheduled_send_at && dateToZonedWallTime(envelope.scheduled_send_at, zone ?? browserZone())
  const [date, setDate] = useState(planned ? planned.date : null)
  const [time, setTime] = useState(planned ? planned.time : null)
  const [subject, setSubject] = useState(envelope.email_subject ?? usual('envelope_email_subject'))
  const [message, setMessage] = useState(envelope.email_message ?? usual('envelope_email_body'))
  const [instructions, setInstructions] = useState(envelope.signer_instructions ?? '')
  const [days, setDays] = useState<number | null>(envelope.expires_after_days)
  const [language, setLanguage] = useState(envelope.language ?? undefined)
  const [first] = envelope.is_bulk_send ? envelope.bulk_recipients : clientSigners(envelope.signers)
  const known = useWrittenLanguage(first?.email)
  const [isBusy, setBusy] = useState(false)
  const { send, progress, stop } = useSendEnvelope()
  const now = useNow()
  const today = useToday()

  const request: SendRequest = {
    sendNow: mode === 'now',
    ...(mode === 'later' && {
      scheduledDate: date ?? undefined,
      scheduledTime: time ?? undefined,
      timezone: zone ?? browserZone(),
    }),
    emailSubject: subject.trim() || undefined,
    emailMessage: message.trim() || undefined,
    signerInstructions: instructions || undefined,
    language,
    expiresAfterDays: days ?? 30,
  }
  const instant = scheduledInstant(request)
  const isPast = instant !== undefined && instant <= now
  const write = (timeZone: string) =>
    instant?.toLocaleString(i18n.language, { dateStyle: 'full', timeStyle: 'short', timeZone })

  async function confirm(): Promise<void> {
    setBusy(true)
    try {
      await send(id, request)
      onClose()
      onSent?.()
    } catch (error) {
      // Otherwise the words are on screen, and what was typed stays.
      if (error === stopped) onClose()
    } finally {
      setBusy(false)
    }
  }
  return (
    <Dialog
      title={t('sendTitle', 'Send “{{name}}”', { name: envelope.name })}
      onClose={isBusy ? stop : onClose}
      action={{
        label: mode === 'now' ? t('send', 'Send') : t('schedule', 'Schedule'),
        onClick: () => void confirm(),
        loading: isBusy,
        disabled: mode === 'later' && (!instant || isPast),
      }}
    >
      <div className="grid gap-4">
        <Recipients envelope={envelope} />
        <SegmentedRadioGroup
          label={t('when', 'When')}
          value={mode}
          onChange={setMode}
          options={[
            { value: 'now', label: t('now', 'Now') },
            { value: 'later', label: t('later', 'Later') },
          ]}
        />
        {mode === 'later' && (
          <div className="grid gap-3 rounded-lg bg-background p-4">
            <div className="grid gap-3 sm:grid-cols-2">
              <DatePicker label={t('day', 'Day')} value={date} onChange={setDate} min={today} required />
              <TimeField label={t('time', 'Time')} value={time} onChange={setTime} required />
            </div>
            <TimeZoneField label={t('zone', 'Time zone')} value={zone} onChange={setZone} />
            {instant && (
              <output className={`text-sm ${isPast ? 'text-red-text' : 'text-muted-foreground'}`}>
                {isPast ? (
                  t('isPast', 'This time has passed. Choose a later one')
                ) : (
                  <>
                    <span className="block">{write(request.timezone ?? browserZone())}</span>
                    {request.timezone !== browserZone() && (
                      <span className="block">
                        {t('whereYouAre', 'Where you are: {{time}}', { time: write(browserZone()) })}
                      </span>
                    )}
                  </>
                )}
              </output>
            )}
          </div>
        )}
        <TextField
          label={t('subject', 'Subject')}
          placeholder={t('subjectUsual', 'Please sign “{{name}}”', { name: envelope.name })}
          value={subject}
          onChange={setSubject}
        />
        <div className="grid gap-1">
          <Textarea label={t('message', 'Message')} value={message} onChange={setMessage} rows={3} />
          <span className="-ms-2.5">
            <LetterLanguage value={languageOfReader(language || known)} onChange={setLanguage} />
          </span>
        </div>
        <Textarea
          label={t('instructions', 'Instructions for signers')}
          help={t('instructionsHelp', 'Also shown beside the document')}
          value={instructions}
          onChange={setInstructions}
          rows={2}
        />
        <NumberField
          label={t('endsAfter', 'Days to sign')}
          help={
            envelope.last_day
              ? t('endsOn', 'Until {{day}} at the latest', { day: writeDay(envelope.last_day, i18n.language) })
              : undefined
          }
          value={days}
          onChange={setDays}
          decimals={0}
          min={1}
          max={365}
        />
        {progress !== undefined && (
          <div className="grid gap-1.5 text-xs text-muted-foreground">
            {t('preparing', 'Preparing the document')}
            <Progress label={t('preparing', 'Preparing the document')} value={progress} />
          </div>
        )}
      </div>
    </Dialog>
  )
}

/** Who gets the envelope, in the order in which they are asked. */
function Recipients({ envelope }: { envelope: WholeEnvelope }) {
  const { t } = useTranslation('esignature')
  const people = clientSigners(envelope.signers)
  const copies = people.filter(({ recipientType }) => recipientType === 'cc')
  const asked = (envelope.is_bulk_send ? envelope.bulk_recipients : people).filter(({ email }) => email)
  const addresses = asked.map(({ email }) => email.toLowerCase())
  const { data: open = [] } = useQuery(openAgreementsQuery(envelope.template_id, addresses))
  const again = asked.filter(({ email }) => open.includes(email.toLowerCase())).map(({ name }) => name)
  const list = (
    <section
      aria-label={t('recipients', 'Recipients')}
      className="max-h-56 overflow-y-auto rounded-lg bg-background px-4 py-3"
    >
      {envelope.is_bulk_send ? (
        <ul className="grid gap-1.5">
          {envelope.bulk_recipients.map((person) => (
            <li key={person.id}>
              <SignerLine signer={person} />
            </li>
          ))}
        </ul>
      ) : (
        <SigningSteps signers={people.filter((person) => !copies.includes(person))} />
      )}
      <CopiesTo people={copies} />
    </section>
  )
  if (again.length === 0) return list
  return (
    <div className="grid gap-2">
      {list}
      <output className="rounded-lg bg-orange-soft px-4 py-3 text-sm text-orange-text">
        {t('openAlready', 'Still have this agreement to sign: {{names}}', { names: again.join(comma()) })}
      </output>
    </div>
  )
}
