import { useEffect } from 'react'
import { listenToPhone } from '~/packages/core/boot/nativePlugin'
import { followOpenedLink } from './openedLinks'

/** Follows the links with which the phone opens the application, such as one from a mail. */
export function NativeDeepLinkNavigator() {
  useEffect(
    () => listenToPhone<{ url?: string }>('App', 'appUrlOpen', ({ url = '' }) => void followOpenedLink(url)),
    [],
  )
  return null
}
