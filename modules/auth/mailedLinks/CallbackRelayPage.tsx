import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useLocation } from 'react-router'
import { buildPlatformUrl, platformOrigin } from '~/packages/core/hosts/platformAddress'
import { Progress } from '~/shared/ui/Progress'

/** An address that outside services know: they come back on the platform's own host, whatever host they were left from. */
export function CallbackRelayPage() {
  const { t } = useTranslation('common')
  const { search, hash } = useLocation()
  const isThere = platformOrigin() === location.origin
  useEffect(() => {
    if (!isThere) location.replace(buildPlatformUrl(`/callback${search}${hash}`))
  }, [isThere, search, hash])

  if (isThere) return <Navigate to={{ pathname: '/auth/callback', search, hash }} replace />
  return (
    <output className="flex min-h-dvh flex-col items-center justify-center gap-4 bg-background">
      <Progress variant="ring" size={32} label={t('redirecting', 'Redirecting...')} />
      <h1 className="heading text-xl">{t('redirecting', 'Redirecting...')}</h1>
      <p className="text-muted-foreground">{t('pleaseWait', 'Please wait...')}</p>
    </output>
  )
}
