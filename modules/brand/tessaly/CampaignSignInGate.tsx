/*
 * Holds its children back until a session is found. An effect asks for the session when it mounts
 * and again when the path or query changes. With a session the children render; without one the
 * visitor is sent to the login page, with the current path and query as the way back. Until then a
 * waiting text stands in their place.
 */
import { useEffect, useState, type ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { campaignLogin } from './campaign'

/** Leads whoever is signed out to the way in, and from there back to the same page. */
export function CampaignSignInGate({ children }: { children: ReactNode }) {
  const { t } = useTranslation('studio')
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  const [isSignedIn, setSignedIn] = useState(false)
  useEffect(() => {
    let isGone = false
    const check = async () => {
      const { data } = await backendClient.auth.getSession()
      // An answer that comes after unmounting or after a change of address is dropped. Otherwise
      // an old check could still redirect, with the address that was already left as the way back.
      if (isGone) return
      setSignedIn(data.session !== null)
      // Replacing the history entry keeps the back button from returning to this gate, which would
      // redirect once more.
      if (!data.session) await navigate(campaignLogin(pathname + search), { replace: true })
    }
    void check()
    return () => {
      isGone = true
    }
  }, [navigate, pathname, search])
  if (isSignedIn) return children
  return (
    <p
      data-testid="tessaly-migration-workspace-auth-loading"
      className="flex min-h-dvh items-center justify-center text-sm text-muted-foreground"
    >
      {t('tessalyMigrationPreview.workspaceRoute.checkingSignIn', 'Checking sign-in…')}
    </p>
  )
}
