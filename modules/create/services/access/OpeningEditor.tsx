import { type ReactNode, useEffect } from 'react'
import { createPageTitle } from '~/modules/create/services/createPageTitle'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { Design } from '~/shared/drawing/stored/design'
import { BackLink } from '~/shared/editor/frame/BackLink'
import { useIsPinned } from '~/shared/editor/frame/useIsPinned'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { firstPicture, forgetFirstPicture } from './firstPicture'
import { OpeningFrame, PagePlace, type PanelsBeside } from './OpeningFrame'
import { useWayBack } from './useWayBack'

type Props = {
  /** What is known already of the design that is on its way. */
  known?: Pick<Design, 'name' | 'thumbnail_url' | 'canvas_width' | 'canvas_height'>
  /** Its first page, once that is there and only the tools are missing. */
  page?: ReactNode
  panels?: PanelsBeside
  children?: ReactNode
}

/** The editor's frame while there is no design in it: it is on its way, or this says what is the matter. */
export function OpeningEditor({ known, page, panels, children }: Props) {
  const drawn = page || children ? undefined : firstPicture()
  const name = known?.name ?? drawn?.name
  const { t } = useTranslation()
  const title = createPageTitle(location.pathname)
  usePageTitle(name ?? t(title.key, title.english))
  const backHref = useWayBack()
  const isPinned = useIsPinned()
  const isKnown = !!(page || children)
  useEffect(() => {
    if (isKnown) forgetFirstPicture()
  }, [isKnown])
  const address = resolveMediaSrc(known?.thumbnail_url ?? undefined)
  return (
    <OpeningFrame name={name} back={<BackLink href={backHref} />} isWaiting={!children}>
      {children ??
        (drawn ? (
          <div className="contents" ref={(place) => place?.append(drawn.place)} />
        ) : (
          <PagePlace size={known} panels={panels} isPinned={isPinned}>
            {page ?? (address && <img src={address} alt="" className="size-full" />)}
          </PagePlace>
        ))}
    </OpeningFrame>
  )
}
