import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { isModulePath } from '~/packages/core/identity/signInAddress'
import { ShellSkeleton } from '~/shared/shell/ShellSkeleton'
import { RootLoadingScreen } from './RootLoadingScreen'

/** Until the first page is here: the boot screen goes on where there is one. A tab shows the frame to come, or a ring after a second. */
export function FirstPageLoading() {
  return (
    <>
      {isModulePath(location.pathname) && hasLikelySession() ? (
        <ShellSkeleton />
      ) : (
        <div className="boot-late">
          <RootLoadingScreen />
        </div>
      )}
      <div className="boot-splash" aria-hidden>
        <img src="/icons/icon-192.png" alt="" width={48} height={48} />
        <span />
      </div>
    </>
  )
}
