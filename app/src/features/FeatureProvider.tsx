import { type ReactNode, useEffect, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import { FeatureContext } from '~/shared/nav/featureContext'
import { closeErrorsOf } from '~/shared/ui/showToast'
import { completePanel, currentOffers, followOffers } from './arrivingOffers'

export function FeatureProvider({ children }: { children: ReactNode }) {
  const offers = useSyncExternalStore(followOffers, currentOffers)
  const { pathname } = useLocation()
  useEffect(() => void completePanel(pathname), [pathname])
  useEffect(() => () => closeErrorsOf(pathname), [pathname])
  return <FeatureContext value={offers}>{children}</FeatureContext>
}
