import { Suspense } from 'react'
import features from 'virtual:features/visitors'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { LinkEnded, LinkPassword } from '~/shared/sharing/ClosedLink'
import { ErrorState } from '~/shared/ui/ErrorState'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { InvitedOnly } from './InvitedOnly'
import { SharedDesignPage } from './SharedDesignPage'
import { useShareLinkValidation } from './useShareLinkValidation'

/** How editors show projects that are more than pages with something drawn on them. */
const ownPages = Object.fromEntries(
  features
    .flatMap(({ projects = [] }) => projects)
    .flatMap(({ kinds, shown }) => {
      if (typeof shown !== 'function') return []
      const Page = lazyWithRetry(shown)
      return kinds.map((kind) => [kind, Page] as const)
    }),
)

/** A design as its link shows it to anyone, with a word instead where the link does not open. */
export function SharedDesignViewer({ token }: { token: string }) {
  const { t } = useTranslation('sharing')
  const { share, hasFailed, isValidating, submitSharePassword, validateAgain } = useShareLinkValidation(token)
  usePageTitle(share?.state === 'open' ? share.design.name : t('viewer.title', 'Shared design'))

  if (!share) {
    return (
      <main className="flex h-dvh flex-col bg-frame pt-topbar">
        <div className="flex flex-1 items-center justify-center rounded-t-lg bg-stage">
          {hasFailed ? (
            <ErrorState
              title={t('sharedDesignViewer.unableToLoad', 'Unable to Load Design')}
              text={t('viewer.failedText', 'The connection to the server was lost.')}
              onRetry={validateAgain}
              retry={t('sharedDesignViewer.tryAgain', 'Try Again')}
            />
          ) : (
            <output className="text-sm text-muted-foreground">
              {t('sharedDesignViewer.loadingDesign', 'Loading design...')}
            </output>
          )}
        </div>
      </main>
    )
  }
  switch (share.state) {
    case 'open': {
      const Page = ownPages[share.design.kind] ?? SharedDesignPage
      return (
        <Suspense fallback={<div className="h-dvh bg-frame" />}>
          <Page key={token} share={share} onRefused={validateAgain} />
        </Suspense>
      )
    }
    case 'password':
      return (
        <LinkPassword
          title={t('sharedDesignViewer.passwordProtected', 'Password Protected')}
          text={t(
            'sharedDesignViewer.passwordProtectedDescription',
            'This design is password protected. Enter the password to view.',
          )}
          placeholder={t('sharedDesignViewer.passwordPlaceholder', 'Enter password')}
          action={t('sharedDesignViewer.viewDesign', 'View design')}
          problem={share.problem}
          isChecking={isValidating}
          onSubmit={submitSharePassword}
        />
      )
    case 'invited only':
      return <InvitedOnly />
    case 'ended':
      return <LinkEnded />
    case 'refused':
      return <LinkEnded title={share.error || t('sharedDesignViewer.unableToLoad', 'Unable to Load Design')} />
  }
}
