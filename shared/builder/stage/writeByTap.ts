import type { Editor } from 'grapesjs'

/** A finger writes in the text that it taps a second time: not every phone knows of double clicks, and few people try them. */
export function writeByTap(builder: Editor, page: Document): void {
  let isFinger = false
  page.addEventListener('pointerdown', ({ pointerType }) => (isFinger = pointerType === 'touch'), true)
  // The builder keeps clicks to itself, and chooses by them: what is chosen now was so before.
  page.addEventListener(
    'click',
    (event) => {
      const chosen = isFinger ? builder.getSelected() : undefined
      if (!chosen?.isInstanceOf('text') || !chosen.getEl()?.contains(event.target as Node)) return
      // It begins where the finger is, and follows no link.
      event.preventDefault()
      chosen.trigger('active', event)
    },
    true,
  )
}
