/*
 * Draws the paper and margins of one sheet after the other and yields its size and painted items,
 * to which paintDocument adds the text by index. All sheets share one stage and root, so each must
 * be painted before the next is rendered. The generator goes on only when its reader asks, and
 * clears the stage when it ends, fails or is left early.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { PageSheet } from '~/modules/documents/pages/PageSheet'
import type { Sheet } from '~/modules/documents/pages/sectionPages'
import { openBackstage } from '~/modules/exchange/services/pdf/backstage'
import type { Painted, PaintedPage } from '~/modules/exchange/services/pdf/painted'
import { paintMarkup } from '~/modules/exchange/services/pdf/paintMarkup'
import { inSlices } from '~/shared/drawing/svg/inSlices'

/** The paper of each page, with what stands in its margins. */
export async function* paintSheets(
  sheets: Sheet[],
  name: string,
  signal?: AbortSignal,
): AsyncGenerator<Omit<PaintedPage, 'text'>> {
  const stage = await openBackstage()
  const root = createRoot(stage)
  try {
    for (const [index, sheet] of sheets.entries()) {
      signal?.throwIfAborted()
      const page = { sheet, page: index + 1, pages: sheets.length, name, left: 0, top: 0 }
      // Rendered at once, because the sheet is read right below.
      flushSync(() => root.render(<PageSheet {...page} />))
      // Its margins may be in a typeface that the text does without.
      stage.getBoundingClientRect()
      // Waits only after the layout above has made the browser ask for the typefaces.
      await document.fonts.ready
      const drawn = stage.firstElementChild
      const { width, height, settings } = sheet.pages
      const ground: Painted[] = []
      if (drawn instanceof HTMLElement) {
        for (const turned of drawn.querySelectorAll<HTMLElement>('[data-turned]')) turned.style.rotate = 'none'
        const { left: x, top: y } = drawn.getBoundingClientRect()
        ground.push(...(await inSlices(paintMarkup(drawn, { x, y }))))
        // White is the paper itself.
        if (!settings.pageColor) ground.shift()
      }
      yield { width, height, ground }
    }
  } finally {
    root.unmount()
    stage.remove()
  }
}
