import { isReplaced } from '~/packages/core/boot/freshStart'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { errorMessageOf } from '~/packages/db/backendError'
import { showNetworkFailureToast } from './showNetworkFailureToast'
import { showUpdateReadyToast } from './showUpdateReadyToast'

const missingPart = /dynamically imported module|module script|loading (css )?chunk|preload css/i
const isPart = (reason: unknown) => missingPart.test(errorMessageOf(reason, ''))

/** Offers the newer release where that has taken away what somebody needs now. Answers whether it does. */
export const offerUpdateFor = async (reason: unknown): Promise<boolean> =>
  isPart(reason) && (await isReplaced()) && showUpdateReadyToast()

/** Tells of a part of the application or an answer that did not arrive. Without a connection the page says so already. */
export async function tellOfLost(reason: unknown): Promise<void> {
  if (await offerUpdateFor(reason)) return
  if ((isPart(reason) || isNetworkFailure(reason)) && onlineMonitor.online) showNetworkFailureToast()
}
