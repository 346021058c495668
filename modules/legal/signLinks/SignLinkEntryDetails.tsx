/*
 * Shows one signing: who signed, what they filled in, what happened and, once it is completed, the
 * papers to download. The entry comes from a single query and passes through RecordView to Opened,
 * which turns its fields and answers into rows and its events into a timeline. Papers fetches
 * nothing until a button is pressed; then the server function returns a PDF as base64, which
 * becomes a named file and is saved to the device. A successful download invalidates the entry's
 * query, so the page loads it again.
 */
import { zoneName } from '~/packages/core/calendar/zoneName'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleDashed, Download, FileCheck, Files, Mail, PenLine, ShieldCheck, type LucideIcon } from 'lucide-react'
import { useParams } from 'react-router'
import { useFieldName } from '~/modules/legal/services/signingPage/useFieldName'
import { resolveAgreementFileUrl } from '~/modules/legal/services/signing/resolveAgreementFileUrl'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'
import { attachmentName, isPicture } from '~/packages/core/signing/openedSigning'
import { writeFieldDate } from '~/packages/core/signing/writeFieldDate'
import { callFunction } from '~/packages/db/callFunction'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { RecordView } from '~/shared/records/RecordView'
import { StateBadge } from '~/shared/records/states'
import { SigningColors } from '~/modules/legal/services/signing/useBrandColorVariables'
import { openLater } from '~/packages/core/hosts/openLater'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { showToast } from '~/shared/ui/showToast'
import { Timeline } from '~/shared/ui/Timeline'
import type { Tone } from '~/shared/ui/tones'
import { entryList, entryStatus, entryStatuses, signLinkAddress } from './signLinks'
import { entryQuery, type SignLinkEntry } from './signLinksData'
import { MarkedText } from '~/shared/ui/MarkedText'

/** One person's signing by a link, with its papers. */
export function SignLinkEntryDetails() {
  const { t } = useTranslation('esignature')
  // Two ids come from the route: entry decides what is loaded, while id only serves the list that
  // RecordView is given. The way back in the page head is built from the loaded entry instead.
  const { id = '', entry = '' } = useParams()
  return (
    <RecordView
      query={useQuery(entryQuery(entry))}
      failed={t('entryFailed', 'This entry could not be loaded')}
      missing={t('entryMissing', 'This entry no longer exists, or you do not have access')}
      list={entryList(id)}
    >
      {(found) => <Opened key={found.id} entry={found} />}
    </RecordView>
  )
}

/**
 * Icon and tone by event type, for events that have a look of their own. Types that are not listed
 * get theirs in the timeline below, so a new event type does not need an entry here to be shown.
 */
const looks: Record<string, [icon: LucideIcon, tone: Tone]> = {
  code_sent: [Mail, 'neutral'],
  verified: [ShieldCheck, 'teal'],
  signed: [PenLine, 'green'],
}

function Opened({ entry }: { entry: SignLinkEntry }) {
  const { t } = useTranslation('esignature')
  const { signer_name, signer_email, status, events, fields, answers } = entry
  // Pairs each field with its answer and drops the rest in one pass: an empty array adds nothing
  // to the result. Of a text field with an answer, a picture field and a field nobody answered,
  // one pair remains. An empty string is still a string and stays in. The order is that of the
  // fields, not of the answers.
  const filled = fields.flatMap((field) => {
    const answer = answers[field.id]
    return !isPicture(field) && typeof answer === 'string' ? { field, answer } : []
  })
  // Sentences by event type, built inside the component because they need t. The name is not given
  // to t: the sentence goes to MarkedText, which receives the value for who and the element for
  // the b mark.
  const words: Record<string, string> = {
    code_sent: t('entryEvent.codeSent', '<b>{{who}}</b> asked for a code'),
    verified: t('entryEvent.verified', '<b>{{who}}</b> confirmed the email address'),
    signed: t('entryEvent.signed', '<b>{{who}}</b> signed the document'),
    document_downloaded: t('entryEvent.document', '<b>{{who}}</b> downloaded the signed document'),
    certificate_downloaded: t('entryEvent.certificate', '<b>{{who}}</b> downloaded the certificate'),
    package_downloaded: t('entryEvent.package', '<b>{{who}}</b> downloaded document and certificate'),
  }
  // The papers depend on the stored status being exactly completed, not on the state the badge
  // shows. The rows for completion and time zone are left out when the entry has no value for
  // them, and so is the whole section of answers when no pair was found.
  return (
    <Page
      title={signer_name}
      ground="sheet"
      width="form"
      path={<BackToList href={signLinkAddress(entry.powerform_id)} label={entry.link.name} />}
      beside={<StateBadge states={entryStatuses} state={entryStatus(status)} stored={status} />}
    >
      <SigningColors />
      {status === 'completed' && <Papers entry={entry} />}
      <PropertyList>
        <Property label={t('email', 'Email')} value={signer_email} show={(text) => text} />
        <Property label={t('begun', 'Begun')} value={entry.created_at} show={(time) => <Moment value={time} />} />
        {entry.completed_at && (
          <Property
            label={t('i18n.completed', 'Completed')}
            value={entry.completed_at}
            show={(time) => <Moment value={time} />}
          />
        )}
        {entry.timezone && (
          <Property label={t('zone', 'Time zone')} value={entry.timezone} show={(zone) => zoneName(zone)} />
        )}
      </PropertyList>
      {filled.length > 0 && (
        <section className="mt-5 border-t pt-4">
          <h2 className="mb-1 text-sm font-semibold">{t('filledIn', 'Filled in')}</h2>
          <PropertyList>
            {filled.map(({ field, answer }) => (
              <Answer key={field.id} field={field} answer={answer} />
            ))}
          </PropertyList>
        </section>
      )}
      <section className="mt-5 border-t pt-4">
        <h2 className="mb-1 text-sm font-semibold">{t('events', 'What happened')}</h2>
        <Timeline
          items={events.map(({ id, event_type, description, person_name, created_at }) => {
            // The ?? covers types without a look. For example, package_downloaded is not in looks
            // but ends in _downloaded, so it gets the download icon in neutral; any other unlisted
            // type gets the dashed circle.
            const [icon, tone] = looks[event_type] ?? [
              event_type.endsWith('_downloaded') ? Download : CircleDashed,
              'neutral',
            ]
            // An event type without a sentence falls back to the description stored with the
            // event, so it still says something. A missing person name becomes an empty string.
            const text = words[event_type]
            const sentence = text ? (
              <MarkedText text={text} values={{ who: person_name ?? '' }} marks={{ b: <b /> }} />
            ) : (
              description
            )
            return { id, at: created_at, icon, tone, sentence }
          })}
        />
      </section>
    </Page>
  )
}

/**
 * Shows one answer according to the type of its field. For an attachment the answer is a file
 * path, shown as a name that opens the file; a date is written in the field's own format, and
 * other text keeps its line breaks.
 */
function Answer({ field, answer }: { field: EnvelopeField; answer: string }) {
  const { t } = useTranslation('esignature')
  const name = useFieldName()(field)
  const open = async () => {
    // The tab is taken before the await, while the click is still being handled. Browsers tend to
    // block a window that is opened later, once the address has arrived. If no address comes back,
    // the waiting tab is closed again.
    const tab = openLater()
    const address = await resolveAgreementFileUrl({ file_path: answer })
    if (address) tab.lead(address)
    else tab.close()
  }
  return (
    <Property
      label={name}
      value={answer}
      isLink={field.type === 'attachment'}
      show={(text) =>
        field.type === 'attachment' ? (
          <button
            type="button"
            onClick={() => void open()}
            className="touch-target relative text-primary-text hover:underline"
          >
            {attachmentName(text)}
          </button>
        ) : field.type === 'date' ? (
          writeFieldDate(text, field.dateFormat)
        ) : field.type === 'checkbox' ? (
          t('ticked', 'Yes')
        ) : (
          <span className="whitespace-pre-line">{text}</span>
        )
      }
    />
  )
}

/**
 * One downloadable file and its words. name is a fixed key and stays untranslated: it serves as
 * React key, tells which button is loading and appears in the log, so it must be unique. read is a
 * function, so listing the papers requests nothing.
 */
type Paper = { name: string; title: string; icon: LucideIcon; done: string; failed: string; read: () => Promise<File> }

/**
 * Expects bare base64 without a data prefix, since the prefix is added here. The result is a File
 * and not a plain Blob so that the name travels with the content to the download.
 */
const asFile = (content: string, filename: string) =>
  new File([blobOfDataUrl(`data:application/pdf;base64,${content}`)], filename, { type: 'application/pdf' })

/** What is left of a signature: the document, its certificate, and both in one file. */
function Papers({ entry }: { entry: SignLinkEntry }) {
  const { t } = useTranslation('esignature')
  const queryClient = useQueryClient()
  const submissionId = entry.id
  // Name for a file when the server gives none. A link called Waiver and the kind signed give
  // Waiver, the signer's email and signed.pdf, joined by hyphens.
  const fileOf = (kind: string) => `${entry.link.name}-${entry.signer_email}-${kind}.pdf`
  const papers: Paper[] = [
    {
      name: 'signed document',
      title: t('documentCompleted.document', 'Signed document'),
      icon: FileCheck,
      done: t('signLinkEntryDetails.toasts.signedDocumentDownloaded', 'Signed document downloaded'),
      failed: t('signLinkEntryDetails.toasts.failedToDownloadSigned', 'Failed to download signed document'),
      // The server's filename wins. The || also replaces an empty one, which ?? would let through.
      read: async () => {
        const { pdfBase64, filename } = await callFunction('generate-signed-signlink', { submissionId })
        return asFile(pdfBase64, filename || fileOf('signed'))
      },
    },
    {
      name: 'certificate',
      title: t('documentCompleted.certificate', 'Certificate'),
      icon: ShieldCheck,
      done: t('signLinkEntryDetails.toasts.certificateDownloaded', 'Certificate downloaded'),
      failed: t('envelopeDetails.toasts.failedToGenerateCertificate', 'Failed to generate certificate'),
      // Takes only the content from the answer and names the file here in every case, unlike the
      // other two papers.
      read: async () => {
        const body = { submissionId, includeAuditTrail: true }
        return asFile((await callFunction('generate-certificate-pdf', body)).pdfBase64, fileOf('certificate'))
      },
    },
    {
      name: 'complete package',
      title: t('completePackage', 'Document and certificate'),
      icon: Files,
      done: t('signLinkEntryDetails.toasts.completePackageDownloaded', 'Complete package downloaded'),
      failed: t('signLinkEntryDetails.toasts.failedToDownloadPackage', 'Failed to download complete package'),
      read: async () => {
        const { pdfBase64, filename } = await callFunction('generate-complete-package', { submissionId })
        return asFile(pdfBase64, filename || fileOf('complete'))
      },
    },
  ]
  // One mutation serves all three buttons, with the paper as its variable. Reading and saving
  // happen in the same function, so a failure in either ends in onError and the success message
  // waits until the file has been handed over.
  const download = useMutation({
    mutationFn: async (paper: Paper) => {
      const file = await paper.read()
      await saveBlobToDevice(file, file.name)
    },
    // The key has to match the one the entry is cached under, or nothing is loaded again. The
    // reload is not awaited, so the button stops loading without waiting for it.
    onSuccess: (_, paper) => {
      showToast({ title: paper.done })
      void queryClient.invalidateQueries({ queryKey: ['signlink-entries', 'one', submissionId] })
    },
    // The log gets the fixed name and the error itself; the person gets the translated message of
    // the paper that failed.
    onError: (error, paper) => {
      console.error(`Error downloading ${paper.name}:`, error)
      showToast({ kind: 'error', title: paper.failed })
    },
    meta: { tellsFailure: true },
  })
  // isPending is checked first because variables is undefined until a download has started.
  // Comparing names, not objects, is needed since the papers are built anew on every render.
  return (
    <div className="mb-4 flex flex-wrap gap-2 border-b pb-5">
      {papers.map((paper) => (
        <Button
          key={paper.name}
          icon={paper.icon}
          loading={download.isPending && download.variables.name === paper.name}
          onClick={() => download.mutate(paper)}
        >
          {paper.title}
        </Button>
      ))}
    </div>
  )
}
