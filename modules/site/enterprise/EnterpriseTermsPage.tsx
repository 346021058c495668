/*
 * Shows the agreement for reading, makes a PDF copy of it on request and lets a customer ask by
 * email for the version they signed. The text on the page comes from agreement.ts and is mapped to
 * sections, while the PDF comes from a module that is loaded on a click. What that module returns
 * about the copy goes into state and appears as three more tiles. The request form keeps its own
 * state and is there only if the settings name a legal contact.
 */
import { CalendarDays, Clock, Download, FileCheck, Fingerprint, Stamp } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PageTop } from '~/modules/site/services/frame/PageTop'
import { siteSettings } from '~/modules/site/services/siteSettings'
import { isDraft } from '~/modules/site/services/terms/terms'
import { DraftNote } from '~/modules/site/services/terms/DraftNote'
import { InfoTile, TermsSection } from '~/modules/site/services/terms/TermsSection'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { agreement, AGREEMENT_VERSIONS, agreementDate, agreementVersion } from './agreement'
import { versionRequestMail } from './versionRequest'

/**
 * What the page shows about the last PDF made here. digest is the shortened form for reading, not
 * the full SHA-256, so it can't serve for an exact comparison.
 */
type Copy = { watermarkId: string; utcTime: string; digest: string }

export function EnterpriseTermsPage() {
  const { t } = useTranslation('site')
  const [isMaking, setMaking] = useState(false)
  const [copy, setCopy] = useState<Copy>()

  async function downloadEnterpriseTerms() {
    // isMaking is the value of the render that this click came from; while it is true a further
    // call ends here.
    if (isMaking) return
    setMaking(true)
    try {
      // Loaded here so that readers who never download don't fetch the PDF code. Because the
      // import is inside the try, a failed load ends in the same error message as a failed
      // drawing.
      const { generateEnterpriseTermsPdf } = await import('./enterpriseTermsPdf')
      const { watermarkId, utcTime, sha256 } = await generateEnterpriseTermsPdf()
      // Set only after success, so after a failed retry the tiles still describe the copy made
      // before.
      setCopy({ watermarkId, utcTime, digest: `${sha256.slice(0, 12)}…` })
      showToast({ title: t('pages.enterpriseTerms.downloadSuccess', 'PDF downloaded — date-stamped & watermarked.') })
    } catch (error) {
      console.error(error)
      showToast({
        kind: 'error',
        title: t('pages.enterpriseTerms.downloadError', "Couldn't generate the PDF. Please retry."),
      })
    } finally {
      // Runs after success and failure alike; without it the button would stay in its loading
      // state after an error.
      setMaking(false)
    }
  }

  // A draft carries a label and a note and hides the effective date. The agreement itself is
  // marked as English and left to right, since its text isn't translated while the labels around
  // it are; that keeps its direction right in a page that runs right to left.
  return (
    <>
      <PageTop
        above={isDraft ? t('pages.enterpriseTerms.draft', 'Draft') : undefined}
        title={t('pages.enterpriseTerms.title', 'Master Software Agreement')}
        text={t('pages.enterpriseTerms.text', 'What we agree on with enterprises, to read and to download.')}
      >
        <div data-main-action>
          <Button
            variant="primary"
            size="lg"
            icon={Download}
            loading={isMaking}
            onClick={() => downloadEnterpriseTerms()}
          >
            {t('pages.enterpriseTerms.download', 'Download as PDF')}
          </Button>
        </div>
        {isDraft && <DraftNote />}
      </PageTop>
      <div className="site-edge border-t bg-card py-10">
        <div className="grid gap-6 sm:grid-cols-2 lg:grid-cols-5">
          <InfoTile icon={FileCheck} label={t('pages.enterpriseTerms.version', 'Version')} value={agreementVersion} />
          {!isDraft && (
            <InfoTile
              icon={CalendarDays}
              label={t('pages.enterpriseTerms.since', 'In effect since')}
              value={agreementDate}
            />
          )}
          {copy && (
            <>
              <InfoTile icon={Stamp} label={t('pages.enterpriseTerms.copy', 'Your copy')} value={copy.watermarkId} />
              <InfoTile icon={Clock} label={t('pages.enterpriseTerms.made', 'Made')} value={copy.utcTime} />
              <InfoTile icon={Fingerprint} label="SHA-256" value={copy.digest} />
            </>
          )}
        </div>
        <div lang="en" dir="ltr" className="max-w-read">
          {agreement.sections.map((section) => (
            <TermsSection key={section.id} section={section} />
          ))}
          {agreement.exhibits.map((section) => (
            <TermsSection key={section.id} section={section} />
          ))}
          <p className="site-text mt-10 text-muted-foreground">{agreement.closing}</p>
        </div>
      </div>
      <div className="site-edge grid gap-12 border-t bg-card py-14 lg:grid-cols-2">
        <section>
          <h2 className="heading text-3xl">{t('pages.enterpriseTerms.earlier', 'Earlier versions')}</h2>
          <ul lang="en" className="site-text mt-4">
            {AGREEMENT_VERSIONS.map(({ version, effectiveDate, supersededDate, summary }) => (
              <li key={version}>
                <b className="font-medium">{version}</b>, {effectiveDate} – {supersededDate}
                <p className="text-muted-foreground">{summary}</p>
              </li>
            ))}
          </ul>
        </section>
        {siteSettings.legalContact && <VersionRequest contact={siteSettings.legalContact} />}
      </div>
    </>
  )
}

/** Asks for the version that belongs to a signed order form. */
function VersionRequest({ contact }: { contact: string }) {
  const { t } = useTranslation('site')
  const [id, setId] = useState('')
  // Does nothing if versionRequestMail returns an empty result for this ID; otherwise the browser
  // opens what it returned.
  function requestAgreementVersion() {
    const mail = versionRequestMail(contact, id)
    if (mail) location.href = mail
  }
  return (
    <form
      className="grid max-w-100 content-start gap-4"
      onSubmit={(event) => {
        // Stops the browser from sending the form itself, which would reload the page and lose the
        // ID typed in.
        event.preventDefault()
        requestAgreementVersion()
      }}
    >
      <h2 className="heading text-3xl">{t('pages.enterpriseTerms.signed', 'The version that you signed')}</h2>
      <TextField size="lg" label={t('pages.enterpriseTerms.orderForm', 'Order form ID')} value={id} onChange={setId} />
      <div>
        <Button type="submit" size="lg">
          {t('pages.enterpriseTerms.request', 'Ask for it by email')}
        </Button>
      </div>
    </form>
  )
}
