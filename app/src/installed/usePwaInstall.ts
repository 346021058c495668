import { useEffect, useState } from 'react'
import { isStandalone } from './standaloneWindow'

type Device = Navigator & { getInstalledRelatedApps?: () => Promise<unknown[]> }

/** Whether this window is the installed application, and whether that lies on the device beside this browser. */
export function usePwaInstall() {
  const [isInstalledApp, setInstalledApp] = useState(false)
  useEffect(() => {
    let isLeft = false
    const look = async () => {
      const apps = await (navigator as Device).getInstalledRelatedApps?.().catch(() => [])
      if (!isLeft) setInstalledApp(Boolean(apps?.length))
    }
    void look()
    // Each manifest speaks of its own application.
    const manifest = document.querySelector('link[rel="manifest"]')
    const changes = new MutationObserver(() => void look())
    if (manifest) changes.observe(manifest, { attributeFilter: ['href'] })
    return () => {
      isLeft = true
      changes.disconnect()
    }
  }, [])
  return { isInstalled: isStandalone(), isInstalledApp }
}
