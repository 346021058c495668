import { useEffect } from 'react'
import { NativeDeepLinkNavigator } from './NativeDeepLinkNavigator'
import { installNative } from './installNative'
import { OtaCanaryBadge } from './OtaCanaryBadge'
import { usePushTapNavigation } from './usePushTapNavigation'

/** What the application and its phone tell each other, also while nobody is signed in. No browser loads it. */
export function NativeListeners() {
  useEffect(installNative, [])
  usePushTapNavigation()
  return (
    <>
      <NativeDeepLinkNavigator />
      <OtaCanaryBadge />
    </>
  )
}
