import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useFeatures } from '~/shared/nav/featureContext'
import { rememberInstalled } from './standaloneWindow'
import { surfaceOf } from './surfaces'

function point(rel: string, address: string): void {
  const link = document.querySelector<HTMLLinkElement>(`link[rel="${rel}"]`)
  if (link && link.getAttribute('href') !== address) link.setAttribute('href', address)
}

/** Offers the browser to install what the person is looking at, with its own icon. */
export function ManifestSwitcher() {
  const { pathname } = useLocation()
  const { manifest, icon } = surfaceOf(pathname, useFeatures().routes)
  useEffect(() => {
    point('manifest', manifest)
    point('apple-touch-icon', icon)
  }, [manifest, icon])
  useEffect(rememberInstalled, [])
  return null
}
