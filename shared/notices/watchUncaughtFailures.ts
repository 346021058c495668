import { isReplaced } from '~/packages/core/boot/freshStart'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { errorMessageOf } from '~/packages/db/backendError'
import { showNetworkFailureToast } from './showNetworkFailureToast'
import { showUpdateReadyToast } from './showUpdateReadyToast'

const missingPart = /dynamically imported module|module script|loading (css )?chunk|preload css/i

async function tell(reason: unknown): Promise<void> {
  const isPart = missingPart.test(errorMessageOf(reason, ''))
  if (isPart && (await isReplaced())) showUpdateReadyToast()
  // Without a connection the page says so already.
  else if ((isPart || isNetworkFailure(reason)) && onlineMonitor.online) showNetworkFailureToast()
}

/** Tells of what nobody caught: a part of the application that a newer release took away, a request that did not arrive. */
export function watchUncaughtFailures(): void {
  addEventListener('unhandledrejection', ({ reason }) => void tell(reason))
}
