import { useInsertionEffect } from 'react'
import type { ResolveStorageUrl } from '~/shared/drawing/elements/pictureOf'
import type { DesignPage } from './designPage'
import { offerPageFonts } from './pageFonts'
import { SlideFooter, SlideHeader } from './SlideStrips'
import { StaticPageView } from './StaticPageView'

/** The place of a page among the others, from 0. */
export type PageNumber = { slideIndex: number; slideCount: number }

type Props = { page: DesignPage; number?: PageNumber; resolveStorageUrl?: ResolveStorageUrl; isLive?: boolean }

/** A page of a design with its header and its footer, to look at only. Alone, it doesn't say which of them it is. */
export function WholePage({ page, number, resolveStorageUrl, isLive }: Props) {
  const { elements, width, height, background } = page
  useInsertionEffect(() => {
    if (resolveStorageUrl) offerPageFonts([page], resolveStorageUrl)
  })
  return (
    <StaticPageView
      elements={elements}
      canvasWidth={width}
      canvasHeight={height}
      background={background}
      resolveStorageUrl={resolveStorageUrl}
      isLive={isLive}
    >
      <SlideHeader page={page} />
      <SlideFooter
        page={number ? page : { ...page, showSlideNumber: false }}
        slideIndex={0}
        slideCount={1}
        {...number}
      />
    </StaticPageView>
  )
}
