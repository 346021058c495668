import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense, useEffect, useState } from 'react'
import { inReadingOrder } from '~/modules/legal/services/signingPage/signingFields'
import { uploadAttachment } from '~/modules/legal/services/signingPage/uploadAttachment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ClosedLink, LinkEnded } from '~/shared/sharing/ClosedLink'
import { isRefusal } from '~/shared/sharing/useRefusal'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { VisitorSteps } from './VisitorSteps'
import { completeSignLink, forgetVisitor, keepVisitor, keptVisitor, openSignLink, type Visitor } from './visitorCalls'

const loadForm = () => import('~/modules/legal/services/signingPage/SigningExperience')
const SigningExperience = lazy(() => loadForm().then((file) => ({ default: file.SigningExperience })))
const SignedByLink = lazy(() => import('./SignedByLink').then((file) => ({ default: file.SignedByLink })))

/** What everybody opens who has the address of a SignLink: who they are, the code from their mail, and the document to sign. */
export function SignLinkSign({ token }: { token: string }) {
  const { t } = useTranslation('signing')
  return token ? (
    <OpenedSignLinkPage link={decodeURIComponent(token)} />
  ) : (
    <LinkEnded title={t('signLinkSign.invalidLink', 'Invalid link')} />
  )
}

function OpenedSignLinkPage({ link }: { link: string }) {
  const { t } = useTranslation('signing')
  const [visitor, setVisitor] = useState(() => keptVisitor(link))
  const [hasJustSigned, setJustSigned] = useState(false)
  const { visit } = visitor
  const change = (next: Visitor) => {
    keepVisitor(link, next)
    setVisitor(next)
  }
  const query = useQuery({
    queryKey: ['agreement', link, visit],
    queryFn: () => openSignLink(link, visit),
    staleTime: Infinity,
    retry: false,
  })
  useEffect(() => {
    // While people look for the code in their mail, the document comes.
    const timer = setTimeout(() => void loadForm().catch(() => undefined), 2000)
    return () => clearTimeout(timer)
  }, [])
  const { data: opened, error } = query
  if (error) {
    if (isRefusal(error)) {
      return <LinkEnded title={t('signLinkSign.expired', 'This SignLink is invalid or has expired.')} />
    }
    return (
      <ClosedLink>
        <ErrorState
          title={t('signLinkSign.failedToLoad', 'Failed to load form')}
          onRetry={() => void query.refetch()}
        />
      </ClosedLink>
    )
  }
  if (!opened) return <Skeleton rows={8} />
  const { state, signer, submissionId } = opened
  if (state === 'email' || !signer || !visit) {
    return <VisitorSteps link={link} opened={opened} visitor={visitor} onChange={change} />
  }
  return (
    <Suspense fallback={<Skeleton rows={8} />}>
      {state === 'completed' ? (
        <SignedByLink
          opened={opened}
          signer={signer}
          visit={visit}
          isNew={hasJustSigned}
          onOther={() => {
            forgetVisitor(link, visitor)
            setVisitor({ name: '', email: '' })
          }}
        />
      ) : (
        <SigningExperience
          {...opened}
          signer={signer}
          visit={visit}
          navigationOrder={inReadingOrder(opened.fields)}
          localProgressKey={`agreement ${submissionId}`}
          onAttach={(file) => uploadAttachment({ visit }, file)}
          onComplete={async (filled) => {
            await completeSignLink(visit, Object.fromEntries(filled.map((field) => [field.id, field.value])))
            setJustSigned(true)
            await query.refetch()
          }}
        />
      )}
    </Suspense>
  )
}
