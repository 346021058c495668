import { useEffect, useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation, useNavigate } from 'react-router'
import { buildSettings } from '~/packages/core/buildSettings'
import { showToast } from '~/shared/ui/showToast'
import { isOffered } from './offeredRoutes'

/** Keeps people within what this edition offers: a link that leads out of it brings them back to where they were. */
export function FlavorGate({ flavour = buildSettings.flavour }: { flavour?: string }) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  const last = useRef('/home')
  const isNoticeDue = useRef(false)
  const isAllowed = isOffered(flavour, pathname)

  useLayoutEffect(() => {
    if (isAllowed) {
      last.current = pathname + search
      return
    }
    isNoticeDue.current = true
    void navigate(last.current, { replace: true })
  }, [isAllowed, pathname, search, navigate])

  useEffect(() => {
    if (!isAllowed || !isNoticeDue.current) return undefined
    isNoticeDue.current = false
    const timer = setTimeout(
      () =>
        showToast({
          kind: 'info',
          title: t('app.flavorGate.featureOnZorvex', 'This is only available on {{site}} so far', {
            site: buildSettings.publicSite,
          }),
          duration: 4000,
        }),
      150,
    )
    return () => clearTimeout(timer)
  }, [isAllowed, pathname, search, t])
  return null
}
