import { buildSettings } from '~/packages/core/buildSettings'
import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import type { FeedbackCapture } from './feedbackConfig'

export function platformOf(userAgent: string): 'mobile' | 'tablet' | 'desktop' {
  if (/mobi|android/i.test(userAgent)) return 'mobile'
  return /tablet|ipad/i.test(userAgent) ? 'tablet' : 'desktop'
}

export function collectDeviceInfo(capture: Pick<FeedbackCapture, 'userAgent'>) {
  const { userAgent } = navigator
  return {
    platform: platformOf(userAgent),
    screen_width: screen.width,
    screen_height: screen.height,
    viewport_width: window.innerWidth,
    viewport_height: window.innerHeight,
    ...(capture.userAgent && { user_agent: userAgent }),
  }
}

type App = { getInfo: () => Promise<{ version?: string; build?: string }> }
type Device = {
  getInfo: () => Promise<{ osVersion?: string; manufacturer?: string; model?: string; platform?: string }>
  getLanguageTag: () => Promise<{ value?: string }>
}
type Network = { getStatus: () => Promise<{ connectionType?: string; connected?: boolean }> }

/** What a part of the phone tells, or nothing where it is missing or fails. */
async function ask<Plugin, Answer extends object>(
  name: string,
  question: (plugin: Plugin) => Promise<Answer>,
): Promise<Partial<Answer>> {
  try {
    const plugin = nativePlugin<Plugin>(name)
    return plugin ? await question(plugin) : {}
  } catch {
    return {}
  }
}

/** The phone application that a report comes from. */
export async function collectNativeShellInfo() {
  const brand = buildSettings.flavour
  if (!isNativeShell()) return { platform: 'web', brand }
  const [app, device, language, network] = await Promise.all([
    ask('App', (plugin: App) => plugin.getInfo()),
    ask('Device', (plugin: Device) => plugin.getInfo()),
    ask('Device', (plugin: Device) => plugin.getLanguageTag()),
    ask('Network', (plugin: Network) => plugin.getStatus()),
  ])
  return {
    platform: device.platform ?? 'native',
    brand,
    appVersion: app.version,
    appBuild: app.build,
    osVersion: device.osVersion,
    manufacturer: device.manufacturer,
    model: device.model,
    deviceLanguage: language.value,
    connectionType: network.connectionType,
    isOnline: network.connected,
  }
}
