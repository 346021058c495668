import type { CSSProperties, ReactNode } from 'react'
import { createPageTitle } from '~/modules/create/services/createPageTitle'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { BackLink } from '~/shared/editor/frame/BackLink'
import { useIsPinned } from '~/shared/editor/frame/useIsPinned'
import { classes } from '~/shared/ui/classes'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { useWayBack } from './useWayBack'

type Props = {
  /** What is known already of the design that is on its way. */
  known?: { name: string; thumbnail_url?: string | null; canvas_width?: number | null; canvas_height?: number | null }
  /** Its first page, once that is there and only the tools are missing. */
  page?: ReactNode
  /** The panels that will stand beside it, for which there is room already. */
  panels?: { hasPanel: boolean; hasInspector: boolean }
  children?: ReactNode
}

/** The editor's frame while there is no design in it: it is on its way, or this says what is the matter. */
export function OpeningEditor({ known, page, panels, children }: Props) {
  usePageTitle(known?.name ?? createPageTitle(location.pathname))
  const backHref = useWayBack()
  const isPinned = useIsPinned()
  const ratio = (known?.canvas_width ?? 4) / (known?.canvas_height ?? 5)
  const address = resolveMediaSrc(known?.thumbnail_url ?? undefined)
  const picture = page ?? (address && <img src={address} alt="" className="size-full" />)
  return (
    <div className="flex h-dvh flex-col bg-frame" aria-busy={!children}>
      <header className="on-ink flex h-topbar shrink-0 items-center gap-3">
        <BackLink href={backHref} />
        {known ? (
          <span className="truncate px-2 text-sm font-medium">{known.name}</span>
        ) : (
          !children && <span className="h-2.5 w-32 animate-skeleton rounded-full bg-hover" />
        )}
      </header>
      <main className="flex min-h-0 flex-1 items-center justify-center overflow-y-auto rounded-t-lg bg-background md:ms-14 md:rounded-se-none">
        {children ?? (
          <>
            {panels?.hasPanel && isPinned && <span className="w-72 shrink-0 self-stretch border-e max-lg:hidden" />}
            <div className="flex h-full min-w-0 flex-1 items-center justify-center bg-stage [container-type:size] max-md:pb-tabbar">
              <div
                className={classes(
                  'w-[min(75cqw,75cqh*var(--ratio))] overflow-hidden bg-card shadow-md',
                  // On phones it lies where the editor will show it.
                  'max-md:w-[min(100cqw-2rem,(100cqh-2rem)*var(--ratio))]',
                  !picture && 'animate-skeleton',
                )}
                style={{ '--ratio': ratio, aspectRatio: ratio } as CSSProperties}
              >
                {picture}
              </div>
            </div>
            {panels?.hasInspector && <span className="w-80 shrink-0 self-stretch border-s max-lg:hidden" />}
          </>
        )}
      </main>
    </div>
  )
}
