import { useEffect } from 'react'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'

function addIcon(): HTMLLinkElement {
  const icon = document.createElement('link')
  icon.rel = 'icon'
  icon.type = 'image/svg+xml'
  icon.href = '/favicon.svg'
  document.head.append(icon)
  return icon
}

/** Marks the browser's tab with the sign of the workspace, as long as it is open. */
export function TenantFavicon() {
  const { currentWorkspace: workspace } = useCurrentWorkspace()
  const sign = workspace?.brand_favicon_url || workspace?.favicon_url
  const address = sign || workspace?.brand_logo_url || workspace?.logo_url
  useEffect(() => {
    if (!address) return undefined
    const found = [...document.querySelectorAll<HTMLLinkElement>('link[rel="icon"], link[rel="shortcut icon"]')]
    const icons = found.length > 0 ? found : [addIcon()]
    const own = icons.map(({ href }) => href)
    for (const icon of icons) icon.href = address
    return () => icons.forEach((icon, index) => (icon.href = own[index] ?? '/favicon.svg'))
  }, [address])
  return null
}
