import { useQuery } from '@tanstack/react-query'
import { AppWindow, Link2Off } from 'lucide-react'
import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { validateExternalAccess } from '~/shared/editor/store/externalAccess'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { EmbedAccess } from '~/modules/create/services/embed/EmbedAccess'
import { EmbedAppSwitch } from './EmbedAppSwitch'
import { EmbedErrorBoundary } from './EmbedErrorBoundary'
import { EmbedNotice } from '~/modules/create/services/embed/EmbedNotice'

/** An editor as another site shows it: what it opens, and how, comes from the access alone. */
export function EmbedShell({ token }: { token: string }) {
  const { t, i18n } = useTranslation('common')
  const {
    data: access,
    isFetching,
    refetch,
  } = useQuery({
    queryKey: ['external-access', token],
    queryFn: () => validateExternalAccess(token),
    staleTime: Infinity,
  })
  if (access === undefined) return <main aria-busy className="h-dvh bg-stage" />
  if (!access) {
    return (
      <EmbedNotice>
        <EmptyState
          icon={Link2Off}
          title={t('embedShell.ended', 'Your access has ended')}
          text={t('embedShell.endedWhy', 'Reload the page, or ask the people who run it.')}
          actions={
            // Without a connection it looks the same.
            <Button loading={isFetching} onClick={() => void refetch()}>
              {t('tryAgain', 'Try again')}
            </Button>
          }
        />
      </EmbedNotice>
    )
  }
  const sites = access.allowedOrigins ?? []
  // The browser keeps it out of the pages of others, and a window of its own is none of those sites either.
  if (sites.length > 0 && window.parent === window) {
    const names = new Intl.ListFormat(i18n.language).format(sites.map((site) => URL.parse(site)?.host ?? site))
    return (
      <EmbedNotice>
        <EmptyState
          icon={AppWindow}
          title={t('embedShell.elsewhere', 'This opens only on the website that it was made for')}
          text={names}
        />
      </EmbedNotice>
    )
  }
  return (
    <EmbedErrorBoundary allowedOrigins={sites}>
      <EmbedAccess value={access}>
        <Suspense fallback={<main aria-busy className="h-dvh bg-stage" />}>
          <EmbedAppSwitch appType={access.appType} />
        </Suspense>
      </EmbedAccess>
    </EmbedErrorBoundary>
  )
}
