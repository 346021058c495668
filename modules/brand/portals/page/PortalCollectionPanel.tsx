/*
 * Frames the contents of an opened collection with its name, its description and a button to close
 * it. On appearing it takes the focus and scrolls into view, so keyboard and screen reader users
 * land in what they just opened. The parent holds which collection is open and passes the things
 * inside as children.
 */
import { useCallback, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalThing } from '~/packages/core/portals/portal'
import { Button } from '~/shared/ui/Button'

type Props = {
  collection: PortalThing
  onClose: () => void
  /** The things that lie in it. */
  children: ReactNode
}

/** What lies in a collection, below the collections among which it was opened. */
export function PortalCollectionPanel({ collection, onClose, children }: Props) {
  const { t } = useTranslation('portals')
  // Must keep its identity: React calls a ref function again whenever it is a new one, and an
  // inline one would pull the focus back at each render. Focusing without scrolling leaves the
  // movement to `scrollIntoView`, which with `nearest` goes no further than needed. On removal
  // React passes null, hence the `?.`.
  const show = useCallback((panel: HTMLElement | null) => {
    panel?.focus({ preventScroll: true })
    panel?.scrollIntoView({ block: 'nearest' })
  }, [])
  return (
    <section
      ref={show}
      tabIndex={-1}
      aria-label={collection.name}
      className="mt-6 scroll-mt-6 rounded-xl border p-5 outline-none @3xl:p-6"
    >
      <header className="mb-5 flex items-start gap-4">
        <div className="min-w-0 flex-1">
          <h3 className="text-xl font-semibold">{collection.name}</h3>
          {collection.description && <p className="mt-1 text-muted-foreground">{collection.description}</p>}
        </div>
        <Button variant="ghost" size="lg" onClick={onClose}>
          {t('portal.publicPortal.close', 'Close')}
        </Button>
      </header>
      {collection.count === 0 ? (
        <p>{t('portal.publicPortal.collectionIsEmpty', 'This collection is empty.')}</p>
      ) : (
        children
      )}
    </section>
  )
}
