import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inReadingOrder } from '~/modules/legal/services/signingPage/signingFields'
import { SigningExperience } from '~/modules/legal/services/signingPage/SigningExperience'
import type { OpenedSigning } from '~/packages/core/signing/openedSigning'
import { LinkDoor, type LinkAccess } from '~/shared/sharing/LinkDoor'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { askForCode, attachFile, confirmByDevice, decline, enterCode, openSigning, proofOf, sign } from './signerCalls'

const SigningComplete = lazy(() => import('./SigningComplete').then((file) => ({ default: file.SigningComplete })))
const CodeQuestion = lazy(() =>
  import('~/modules/legal/services/signingPage/CodeQuestion').then((file) => ({ default: file.CodeQuestion })),
)
const ClosedSigning = lazy(() => import('./ClosedSigning').then((file) => ({ default: file.ClosedSigning })))

/** What a signer opens from the mail. */
export const SignerLink = ({ token }: { token: string }) => (
  <LinkDoor kind="signing" link={token}>
    {(access, openAgain) => <SignerPage access={access} onRefused={openAgain} />}
  </LinkDoor>
)

function SignerPage({ access, onRefused }: { access: LinkAccess; onRefused: () => void }) {
  const { t } = useTranslation('signing')
  const query = useQuery({
    queryKey: ['signing', access.link],
    queryFn: () => openSigning(access),
    staleTime: Infinity,
    retry: false,
  })
  const isRefused = useRefusal(query.error, onRefused)
  const openAgain = () => query.refetch()
  if (query.data) {
    return (
      <Suspense fallback={<Skeleton rows={8} />}>
        <Opened access={access} signing={query.data} openAgain={openAgain} />
      </Suspense>
    )
  }
  return query.isError && !isRefused ? (
    <ErrorState title={t('failed', 'The document could not be loaded')} onRetry={() => void openAgain()} />
  ) : (
    <Skeleton rows={8} />
  )
}

type Props = { access: LinkAccess; signing: OpenedSigning; openAgain: () => Promise<unknown> }

function Opened({ access, signing, openAgain }: Props) {
  const { t } = useTranslation('signing')
  const { state, signer, fields, id, document } = signing
  if (state === 'signed' || state === 'completed') return <SigningComplete access={access} signing={signing} />
  if (state === 'code') {
    const end = signer.phoneEnd
    return (
      <CodeQuestion
        opened={signing}
        text={t('codeText', 'The sender asks for a code by SMS before “{{document}}” opens.', { document })}
        sent={t('codeSent', 'Code sent to the number that ends in {{end}}', { end })}
        action={t('sendCode', 'Send a code by SMS to ••{{end}}', { end })}
        ask={() => askForCode(access)}
        enter={(code) => enterCode(access, code)}
        onProven={openAgain}
      />
    )
  }
  if (state !== 'open') return <ClosedSigning signing={signing} />
  return (
    <SigningExperience
      {...signing}
      navigationOrder={inReadingOrder(fields)}
      accessToken={access.link}
      proof={proofOf(access) ?? undefined}
      localProgressKey={`signing ${id} ${signer.email}`}
      onAttach={(file) => attachFile(access, file)}
      deviceCheck={signer.hasKey ? () => confirmByDevice(access) : undefined}
      onComplete={async (filled) => {
        await sign(access, Object.fromEntries(filled.map((field) => [field.id, field.value])))
        await openAgain()
      }}
      onDecline={async (reason) => {
        await decline(access, reason)
        await openAgain()
      }}
    />
  )
}
