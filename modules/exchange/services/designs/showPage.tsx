import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { openBackstage } from '~/modules/exchange/services/pdf/backstage'
import { fontStylesheet } from '~/packages/core/documents/webFonts'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { type PageNumber, WholePage } from '~/shared/drawing/page/WholePage'
import { loadFontStylesheet } from '~/shared/fonts/fontLoading'

/** A picture that takes longer is missing in the file. */
const patience = 20_000

const sleep = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time))

/** Whatever pictures and typefaces change in the layout has happened. */
async function settle(stage: HTMLElement): Promise<void> {
  const arrived = Array.from(stage.querySelectorAll('img'), (image) => {
    image.loading = 'eager'
    return image.decode().catch(() => undefined)
  })
  await Promise.race([Promise.all(arrived), sleep(patience)])
  // Where a picture lies may only be known now: let it be placed.
  await sleep(0)
  flushSync(() => undefined)
  // Asks for the typefaces of all that stands there.
  stage.getBoundingClientRect()
  await Promise.race([document.fonts.ready, sleep(patience)])
}

/** Lays a page out where nobody looks, for as long as somebody works with it. */
export async function withShownPage<Result>(
  page: DesignPage,
  number: PageNumber,
  work: (shown: HTMLElement) => Promise<Result>,
): Promise<Result> {
  const stage = await openBackstage()
  const holder = document.createElement('div')
  Object.assign(holder.style, { width: `${page.width}px`, height: `${page.height}px` })
  stage.append(holder)
  const root = createRoot(holder)
  try {
    // Letters of typefaces that only this machine has are written in it.
    await loadFontStylesheet(fontStylesheet('Source Serif 4')).catch(() => undefined)
    flushSync(() => root.render(<WholePage page={page} number={number} isLive />))
    await settle(stage)
    return await work(holder)
  } finally {
    root.unmount()
    stage.remove()
  }
}
