import { useEffect, useState } from 'react'
import { nativeAppConfig } from '~/packages/core/boot/nativeAppConfig'
import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { buildSettings } from '~/packages/core/buildSettings'

type Updater = { current?: () => Promise<{ bundle?: { version?: string } }> }

const readVersion = async () => {
  try {
    return (await nativePlugin<Updater>('CapacitorUpdater')?.current?.())?.bundle?.version || 'builtin'
  } catch {
    return 'builtin'
  }
}

/** On the application for trials: which release runs. */
export function OtaCanaryBadge() {
  const { appId, ota } = nativeAppConfig()
  const isCanary = Boolean(appId) && appId === buildSettings.canaryAppId && ota?.enabled === true
  const [version, setVersion] = useState<string>()
  useEffect(() => {
    if (isCanary) void readVersion().then(setVersion)
  }, [isCanary])
  if (!version) return null
  return (
    <div className="pointer-events-none fixed inset-x-0 bottom-[calc(var(--safe-area-inset-bottom)+8px)] z-progress flex justify-center">
      <span className="on-ink rounded-full bg-frame px-3 py-1 text-xs text-foreground">
        OTA canary · bundle {version}
      </span>
    </div>
  )
}
