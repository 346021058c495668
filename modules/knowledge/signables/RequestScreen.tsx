import { useMutation, useQuery } from '@tanstack/react-query'
import {
  BellRing,
  CircleCheck,
  CircleX,
  Download,
  Eye,
  RotateCcw,
  Send,
  ShieldCheck,
  type LucideIcon,
} from 'lucide-react'
import { useParams } from 'react-router'
import { resolveAgreementFileUrl } from '~/modules/legal/services/signing/resolveAgreementFileUrl'
import { readSignable, type SignableField } from '~/packages/core/knowledge/signableDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import { writeFieldDate } from '~/packages/core/signing/writeFieldDate'
import { jsonText } from '~/packages/db/jsonObject'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Person } from '~/shared/people/Person'
import { DayProperty, TextProperty } from '~/shared/records/properties'
import { RecordView } from '~/shared/records/RecordView'
import { StateBadge } from '~/shared/records/states'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { PageHead } from '~/shared/ui/PageHead'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Timeline } from '~/shared/ui/Timeline'
import type { Tone } from '~/shared/ui/tones'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { FieldChip } from './FieldChip'
import { SignableText } from './SignableText'
import { isPending, signableState, signableStates, signingList } from './signables'
import { requestQuery, type SignableRequest } from './signablesData'
import { useRequestActions } from './useRequestActions'
import { useSignables } from './useSignables'
import { MarkedText } from '~/shared/ui/MarkedText'

/** The document of one person: what was sent, what they did, and the signed paper. */
export function RequestScreen() {
  const { t } = useTranslation('signables')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(requestQuery(id))}
      failed={t('documentFailed', 'This document could not be loaded')}
      missing={t('documentMissing', 'This document no longer exists, or you do not have access')}
      list={signingList}
    >
      {(found) => <Opened key={found.id} request={found} />}
    </RecordView>
  )
}

function Opened({ request }: { request: SignableRequest }) {
  const { t } = useTranslation('signables')
  const { menuOf, send, remind } = useRequestActions()
  const { makeSignedPaper } = useSignables()
  const { document_name: name, status, document_path: path, html_content: html, placeholders, answers } = request
  usePageTitle(name)
  const download = useMutation({
    mutationFn: async () => {
      const address = await resolveAgreementFileUrl({ file_path: path })
      const answer = address ? await fetch(address) : undefined
      if (!answer?.ok) throw new Error('The signed document could not be read')
      await saveBlobToDevice(await answer.blob(), `${name} - ${request.recipient_name}.pdf`)
    },
    meta: { failureTitle: t('notDownloaded', 'The document could not be downloaded') },
  })
  const make = useMutation({
    mutationFn: () => makeSignedPaper(request.id),
    meta: { failureTitle: t('notMadeAgain', 'The document could not be made again') },
  })
  const isLost = request.has_lost_paper && !path
  const main = path ? (
    <Button variant="primary" icon={Download} loading={download.isPending} onClick={() => download.mutate()}>
      {t('download', 'Download')}
    </Button>
  ) : isLost ? (
    <Button variant="primary" icon={RotateCcw} loading={make.isPending} onClick={() => make.mutate()}>
      {t('makeAgain', 'Make it again')}
    </Button>
  ) : status === 'draft' ? (
    <Button variant="primary" icon={Send} loading={send.isPending} onClick={() => send.mutate(request)}>
      {t('send', 'Send')}
    </Button>
  ) : isPending(request) ? (
    <Button icon={BellRing} loading={remind.isPending} onClick={() => remind.mutate(request)}>
      {t('remind', 'Remind')}
    </Button>
  ) : null
  const menu = menuOf(request).filter(Boolean)
  return (
    <main className="flex min-h-0 min-w-0 flex-1 flex-col bg-card [--ground:hsl(var(--card))]">
      <PageHead
        hasLine
        title={name}
        path={<BackToList href={signingList.href} />}
        beside={<StateBadge states={signableStates} state={signableState(status)} stored={status} />}
        actions={
          <>
            {main}
            {menu.length > 0 && <MoreMenu entries={menu} />}
          </>
        }
      />
      <div className="flex min-h-0 flex-1 max-lg:flex-col max-lg:overflow-y-auto">
        <aside className="order-last px-5 py-5 max-lg:order-first lg:w-panel lg:shrink-0 lg:overflow-y-auto lg:border-s">
          <About request={request} />
        </aside>
        <div className="min-w-0 flex-1 px-4 py-6 max-lg:border-t md:px-8 lg:overflow-y-auto">
          {isLost && (
            <p className="mx-auto mb-4 max-w-170 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
              {t('lostPaper', 'The signed document could not be made, so {{name}} has not received a copy yet.', {
                name: request.recipient_name,
              })}
            </p>
          )}
          <article className="mx-auto max-w-170">
            <SignableText
              blocks={readSignable(html)}
              drawField={(key) => (
                <Filled field={placeholders.find((field) => field.key === key)} answer={jsonText(answers[key])} />
              )}
            />
            {request.signed_at && (
              <p className="mt-8 border-t pt-4 text-sm text-muted-foreground">
                {t('signedBy', 'Signed by {{name}}', { name: request.recipient_name })} ·{' '}
                <Moment value={request.signed_at} />
              </p>
            )}
          </article>
        </div>
      </div>
    </main>
  )
}

function Filled({ field, answer }: { field: SignableField | undefined; answer: string }) {
  if (!field || !answer) return <FieldChip field={field} />
  if (field.type === 'signature') {
    return <img src={answer} alt={field.label} className="my-2 max-h-16 max-w-60 rounded-sm bg-[white]" />
  }
  return field.type === 'date' ? writeFieldDate(answer, field.dateFormat) : answer
}

function About({ request }: { request: SignableRequest }) {
  const { t } = useTranslation('signables')
  const { changeDraft } = useSignables()
  // What did not reach anybody can still be corrected.
  const isDraft = request.status === 'draft'
  const { contact, recipient_name: name, recipient_email: email, recipient_company: company, events } = request
  const looks: Record<string, [icon: LucideIcon, tone: Tone, words: string]> = {
    sent: [Send, 'blue', t('event.sent', '<b>{{who}}</b> sent the document')],
    reminded: [BellRing, 'amber', t('event.reminded', '<b>{{who}}</b> reminded {{name}}')],
    verified: [ShieldCheck, 'teal', t('event.verified', '<b>{{who}}</b> confirmed the email address')],
    viewed: [Eye, 'purple', t('event.viewed', '<b>{{who}}</b> looked at the document')],
    signed: [CircleCheck, 'green', t('event.signed', '<b>{{who}}</b> signed the document')],
    declined: [CircleX, 'red', t('event.declined', '<b>{{who}}</b> declined to sign')],
  }
  return (
    <>
      <PropertyList>
        <Property
          isLink
          label={t('recipient', 'Recipient')}
          value={name}
          show={(text) => (contact ? <RecordLink name={text} href={`/customers/contacts/${contact.id}`} /> : text)}
        />
        <TextProperty
          label={t('recipientEmail', 'Email address')}
          type="email"
          value={email}
          check={(text) => (isEmailAddress(text ?? '') ? undefined : t('emailMissing', 'Enter an email address'))}
          save={isDraft ? (text) => changeDraft(request.id, { recipient_email: text ?? '' }) : undefined}
        />
        {company && <Property label={t('recipientCompany', 'Company')} value={company} show={(text) => text} />}
        <DayProperty
          label={t('lastDay', 'Last day to sign')}
          value={request.valid_until}
          save={isDraft ? async (day) => day && changeDraft(request.id, { valid_until: day }) : undefined}
        />
        {request.last_reminder_at && (
          <Property
            label={t('lastReminded', 'Last reminded')}
            value={request.last_reminder_at}
            show={(time) => <Moment value={time} />}
          />
        )}
        {request.message && (
          <Property
            label={t('message', 'Message')}
            value={request.message}
            show={(text) => <span className="whitespace-pre-line">{text}</span>}
          />
        )}
        {request.decline_reason && (
          <Property
            label={t('reason', 'Reason')}
            value={request.decline_reason}
            show={(text) => <span className="whitespace-pre-line">{text}</span>}
          />
        )}
      </PropertyList>
      <section className="mt-5 border-t pt-4">
        <h2 className="mb-1 text-sm font-semibold">{t('events', 'What happened')}</h2>
        <Timeline
          items={events.flatMap(({ id, kind, created_at: at, created_by: by }) => {
            const look = looks[kind]
            if (!look) return []
            const [icon, tone, words] = look
            const who = by ? <Person id={by} /> : name
            const sentence = <MarkedText text={words} values={{ who, name }} marks={{ b: <b /> }} />
            return [{ id, at, icon, tone, sentence }]
          })}
        />
      </section>
    </>
  )
}
