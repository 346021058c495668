import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { isModulePath } from '~/packages/core/identity/signInAddress'

/** The frame around the pages of somebody signed in is seen while its code is on the way. */
export function showFrame(): void {
  if (isModulePath(location.pathname) && hasLikelySession()) document.documentElement.classList.add('opens-frame')
}
