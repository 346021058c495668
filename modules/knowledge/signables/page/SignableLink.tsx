import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LinkDoor, type LinkAccess } from '~/shared/sharing/LinkDoor'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { ClosedSignable } from './ClosedSignable'
import { askForCode, enterCode, openSignable } from './recipientCalls'
import { SignableDocument } from './SignableDocument'

const CodeQuestion = lazy(() =>
  import('~/modules/legal/services/signingPage/CodeQuestion').then((file) => ({ default: file.CodeQuestion })),
)

/** What a recipient opens from the mail. */
export const SignableLink = ({ token }: { token: string }) => (
  <LinkDoor kind="signable" link={token}>
    {(access, openAgain) => <Opened access={access} onRefused={openAgain} />}
  </LinkDoor>
)

function Opened({ access, onRefused }: { access: LinkAccess; onRefused: () => void }) {
  const { t } = useTranslation('signing')
  const query = useQuery({
    queryKey: ['signable', access.link],
    queryFn: () => openSignable(access),
    staleTime: Infinity,
    retry: false,
  })
  const isRefused = useRefusal(query.error, onRefused)
  const openAgain = async () => (await query.refetch()).data
  const { data: opened } = query
  if (!opened) {
    return query.isError && !isRefused ? (
      <ErrorState title={t('failed', 'The document could not be loaded')} onRetry={() => void openAgain()} />
    ) : (
      <Skeleton rows={8} />
    )
  }
  if (opened.state === 'open') return <SignableDocument access={access} opened={opened} openAgain={openAgain} />
  if (opened.state !== 'code') return <ClosedSignable opened={opened} />
  const { email } = opened.recipient
  return (
    <Suspense fallback={<Skeleton rows={8} />}>
      <CodeQuestion
        opened={opened}
        text={t('signable.codeText', 'Before “{{document}}” opens, we send a code to {{email}}.', {
          document: opened.document,
          email,
        })}
        sent={t('signLinkSign.codeText', 'We have sent a code with six digits to {{email}}.', { email })}
        action={t('signable.sendCode', 'Send the code')}
        ask={() => askForCode(access)}
        enter={(code) => enterCode(access, code)}
        onProven={openAgain}
      />
    </Suspense>
  )
}
