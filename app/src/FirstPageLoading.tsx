import { RootLoadingScreen } from './RootLoadingScreen'

/** Until the first page is here: the boot screen goes on where there is one, and a tab shows a ring after a second. */
export function FirstPageLoading() {
  return (
    <>
      <div className="boot-late">
        <RootLoadingScreen />
      </div>
      <div className="boot-splash" aria-hidden>
        <img src="/icons/icon-192.png" alt="" width={48} height={48} />
        <span />
      </div>
    </>
  )
}
