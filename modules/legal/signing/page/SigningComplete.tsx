import { useMutation } from '@tanstack/react-query'
import { CircleCheck, ExternalLink, MailCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { OpenedSigning } from '~/packages/core/signing/openedSigning'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { reasonOf } from '~/shared/notices/reasonOf'
import { CustomerFrame, mainOnGround } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { showToast } from '~/shared/ui/showToast'
import { mailSignInLink } from './signerAccount'
import { proofOf } from './signerCalls'
import { SignerAccountOffer } from './SignerAccountOffer'

type Props = { access: LinkAccess; signing: OpenedSigning }

/** What follows a signature: the own copy, and a way into an account. */
export function SigningComplete({ access, signing }: Props) {
  const { t } = useTranslation('signing')
  const { document: title, workspace, color, signer, state, completion } = signing
  const [asksForAccount, setAsksForAccount] = useState(false)
  const [copyAddress, setCopyAddress] = useState<string>()
  const isSignedIn = Boolean(getOmnarSession()?.omnar_access_token)

  const view = useMutation({
    // A tab that opens after waiting would be blocked.
    mutationFn: async (tab: Window | null) => {
      try {
        const body = { accessToken: access.link, proof: proofOf(access) ?? undefined }
        const answer = await callAsVisitor<{ snapshotUrl?: string }>('/functions/v1/generate-signed-envelope', body)
        if (!answer.snapshotUrl) throw new Error(t('i18n.somethingWentWrong', 'Something went wrong'))
        setCopyAddress(answer.snapshotUrl)
        if (tab) tab.location.href = answer.snapshotUrl
      } catch (error) {
        tab?.close()
        throw error
      }
    },
    onError: (error) => {
      console.error('Snapshot generation error:', error)
      showToast({ kind: 'error', title: reasonOf(error, t('i18n.somethingWentWrong', 'Something went wrong')) })
    },
    meta: { tellsFailure: true },
  })
  const openCopy = () => {
    if (copyAddress) window.open(copyAddress, '_blank', 'noopener')
    else if (!view.isPending) view.mutate(window.open('', '_blank'))
  }
  const sendLink = useMutation({
    mutationFn: () =>
      mailSignInLink(
        signer,
        { intent: 'signin' },
        t('signingComplete.couldNotSendLink', 'Could not send sign-in link'),
      ),
    onSuccess: () =>
      showToast({
        title: t('signingComplete.signInLinkSent', 'Sign-in link sent to {{email}}', { email: signer.email }),
      }),
    onError: (error) => {
      console.error('Sign-in link error:', error)
      showToast({ kind: 'error', title: reasonOf(error) })
    },
    meta: { tellsFailure: true },
  })

  return (
    <CustomerFrame {...{ title, workspace, color }} look={signing}>
      <main className={classes('mx-auto grid w-full max-w-100 flex-1 content-center gap-8 px-4 py-12', mainOnGround)}>
        {asksForAccount ? (
          <SignerAccountOffer signer={signer} agreementId={signing.id} onBack={() => setAsksForAccount(false)} />
        ) : (
          <>
            <div className="text-center">
              <span className="mx-auto flex size-14 items-center justify-center rounded-full bg-green-soft text-green-text">
                <CircleCheck size={28} aria-hidden />
              </span>
              <h1 className="heading mt-4 text-2xl wrap-anywhere">
                {state === 'completed' ? t('allSigned', 'All have signed') : t('youSigned', 'You have signed')}
              </h1>
              <p className="mt-1 text-base font-medium wrap-anywhere">{title}</p>
              <p className="mt-2 text-sm whitespace-pre-line text-muted-foreground">
                {completion ||
                  (state === 'completed'
                    ? t('allSignedText', 'Your copy shows what everybody filled in.')
                    : t('youSignedText', 'You get an email as soon as all have signed.'))}
              </p>
            </div>
            {!(signer.isCopy && state !== 'completed') && (
              <Button size="lg" variant="primary" icon={ExternalLink} loading={view.isPending} onClick={openCopy}>
                {t('openCopy', 'Open your copy')}
              </Button>
            )}
            {!isSignedIn && signer.email && (
              <section className="border-t pt-6 text-center">
                <h2 className="text-sm font-semibold">{t('keepTitle', 'Find it again later')}</h2>
                <p className="mt-1 text-sm text-muted-foreground">
                  {t('keepText', 'With an account you see all that waits for your signature in one place.')}
                </p>
                <div className="mt-4 flex flex-wrap justify-center gap-2">
                  <Button
                    icon={MailCheck}
                    loading={sendLink.isPending}
                    disabled={sendLink.isSuccess}
                    onClick={() => sendLink.mutate()}
                  >
                    {sendLink.isSuccess ? t('linkSent', 'Link sent') : t('mailLink', 'Email me a sign-in link')}
                  </Button>
                  <Button variant="soft" onClick={() => setAsksForAccount(true)}>
                    {t('newAccount', 'Create an account')}
                  </Button>
                </div>
              </section>
            )}
          </>
        )}
      </main>
    </CustomerFrame>
  )
}
