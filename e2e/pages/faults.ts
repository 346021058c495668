import type { Page } from '@playwright/test'

// These functions run in the page, where they know only each other.

function nameOf(element: Element): string {
  const text = (element.getAttribute('aria-label') || element.textContent || '').trim().replace(/\s+/g, ' ')
  const classes = (element.getAttribute('class') ?? '').split(/\s+/).filter(Boolean).slice(0, 3)
  return `${[element.tagName.toLowerCase(), ...classes].join('.')} “${text.slice(0, 50)}”`
}

function isSeen(element: Element): boolean {
  if (!element.checkVisibility({ opacityProperty: true, visibilityProperty: true })) return false
  if (element.closest('[inert], [aria-hidden=true]:not(svg)')) return false
  // Text for screen readers alone.
  for (let at: Element | null = element; at; at = at.parentElement) {
    const { clipPath, position } = getComputedStyle(at)
    if (clipPath === 'inset(50%)' || (position === 'absolute' && at.clientWidth <= 1 && at.clientHeight <= 1))
      return false
  }
  return true
}

/** How the parts around a text or button take something of it away, without a sign that there is more or a way to scroll there. */
function lossOf(element: Element, box: DOMRect): string | undefined {
  for (let at: Element | null = element; at && at !== document.body; at = at.parentElement) {
    const { overflowX, overflowY, textOverflow, webkitLineClamp, position } = getComputedStyle(at)
    const frame = at.getBoundingClientRect()
    if (textOverflow === 'ellipsis' || /^\d/.test(webkitLineClamp)) return undefined
    if (/auto|scroll/.test(overflowX) && at.scrollWidth > at.clientWidth + 1) return undefined
    // What lies wholly beside a part waits there, unless the part is the window.
    const isWindow = frame.width >= innerWidth - 2
    if (overflowX !== 'visible' && !isWindow && (box.right <= frame.left + 1 || box.left >= frame.right - 1))
      return undefined
    if (/hidden|clip/.test(overflowX) && (box.right > frame.right + 2 || box.left < frame.left - 2))
      return isWindow ? 'outside the window' : 'cut off at its side'
    if (
      /hidden|clip/.test(overflowY) &&
      frame.height < 200 &&
      box.top < frame.bottom - 2 &&
      box.bottom > frame.bottom + 4
    )
      return 'cut off below'
    if (position === 'fixed') break
  }
  return box.right > innerWidth + 2 || box.left < -2 ? 'outside the window' : undefined
}

function lostTexts(): string[] {
  const passed = 'svg, canvas, script, style, noscript, option, title, [contenteditable=true], .cm-editor'
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const found: string[] = []
  while (walker.nextNode()) {
    const text = walker.currentNode
    const parent = text.parentElement
    if (!text.nodeValue?.trim() || !parent || parent.closest(passed) || !isSeen(parent)) continue
    const range = document.createRange()
    range.selectNodeContents(text)
    const loss = lossOf(parent, range.getBoundingClientRect())
    if (loss) found.push(`${loss}: ${nameOf(parent)}`)
  }
  return found
}

function lostControls(): string[] {
  return [
    ...document.querySelectorAll(
      'a[href], button, input:not([type=hidden]), select, textarea, [role=button], [role=tab]',
    ),
  ]
    .filter((control) => control.getBoundingClientRect().width > 1 && isSeen(control))
    .flatMap((control) => {
      const loss = control.parentElement && lossOf(control.parentElement, control.getBoundingClientRect())
      return loss === 'outside the window' ? [`${loss}: ${nameOf(control)}`] : []
    })
}

/** Titles and names of which next to nothing is left. */
function squeezedNames(): string[] {
  return [...document.querySelectorAll('h1, h2, header button, [class*="truncate"], [class*="line-clamp"]')]
    .filter((element) => {
      const { width, height } = element.getBoundingClientRect()
      const isShort =
        element.scrollWidth <= element.clientWidth * 1.8 && element.scrollHeight <= element.clientHeight * 1.8
      return (
        !isShort &&
        width > 0 &&
        width <= 70 &&
        height > 8 &&
        (element instanceof HTMLElement ? element.innerText : element.textContent).trim().length > 4 &&
        isSeen(element)
      )
    })
    .map((element) => `squeezed to ${Math.round(element.clientWidth)} px: ${nameOf(element)}`)
}

/** Boards and wide tables say that they scroll sideways; a page as a whole never does. */
function sidewaysParts(): string[] {
  const whole = document.scrollingElement!
  const parts = [...document.querySelectorAll('main, [role=dialog], [class*="overflow-y-auto"]')].filter((part) => {
    const isAsked = /overflow-(x-)?(auto|scroll)/.test(part.getAttribute('class') ?? '')
    const canScroll = /auto|scroll/.test(getComputedStyle(part).overflowX) && part.scrollWidth > part.clientWidth + 3
    return canScroll && !isAsked && part.clientHeight > 150 && isSeen(part)
  })
  return [...(whole.scrollWidth > innerWidth + 1 ? [whole] : []), ...parts].map(
    (part) => `scrolls sideways, ${part.scrollWidth} px in ${part.clientWidth}: ${nameOf(part)}`,
  )
}

/** A sum of which a part is missing reads as another one, also where one could scroll to the rest. */
function cutFigures(): string[] {
  return [...document.querySelectorAll('dd')].flatMap((figure) => {
    const isCutWithSign = [...figure.querySelectorAll('*')].some(
      (part) => getComputedStyle(part).textOverflow === 'ellipsis',
    )
    if (isCutWithSign) return []
    // Words for screen readers alone take no room.
    const amount = [...figure.querySelectorAll('bdi')].find(isSeen) ?? figure
    const range = document.createRange()
    range.selectNodeContents(amount)
    const box = range.getBoundingClientRect()
    if (box.width < 2 || !/\d/.test(figure.textContent) || !isSeen(figure)) return []
    for (let at: Element | null = figure; at && at !== document.body; at = at.parentElement) {
      const { overflowX, textOverflow } = getComputedStyle(at)
      const frame = at.getBoundingClientRect()
      if (textOverflow === 'ellipsis') return []
      if (overflowX !== 'visible' && (box.right > frame.right + 2 || box.left < frame.left - 2))
        return [`a figure is cut off: ${nameOf(figure)}`]
    }
    return []
  })
}

const controls = 'a[href], button, input:not([type=hidden]), select, textarea, [role=button], [role=tab]'

/** What a finger presses at a place. */
function pressedAt(x: number, y: number): Element | null {
  const hit = document.elementFromPoint(x, y)
  return hit?.closest(controls) ?? hit?.closest('label')?.control ?? null
}

/** Whether one would have to scroll to a place first. */
function isBeyond(control: Element, x: number, y: number): boolean {
  for (let at = control.parentElement; at; at = at.parentElement) {
    const { left, right, top, bottom } = at.getBoundingClientRect()
    const { overflowX, overflowY } = getComputedStyle(at)
    if (overflowX !== 'visible' && (x < left || x > right)) return true
    if (overflowY !== 'visible' && (y < top || y > bottom)) return true
  }
  return x < 0 || y < 0 || x > innerWidth || y > innerHeight
}

/** By touch the middle of a control, and 11 pixels above and below it, have to be its own. */
function takenPresses(): string[] {
  if (!matchMedia('(pointer: coarse)').matches) return []
  // What floats over the page covers all of it in turn.
  const floats = (element: Element) => {
    for (let at: Element | null = element; at; at = at.parentElement) {
      const { position, zIndex } = getComputedStyle(at)
      if (/fixed|sticky/.test(position) || (position === 'absolute' && zIndex !== 'auto')) return at
    }
    return null
  }
  return [...document.querySelectorAll(controls)].flatMap((control) => {
    const { left, top, width, height } = control.getBoundingClientRect()
    // Within a sentence lines lie as close as letters need.
    const isInText = [...(control.parentElement?.childNodes ?? [])].some(
      (node) => node.nodeType === 3 && node.nodeValue?.trim(),
    )
    if (width < 2 || height < 2 || isInText || !isSeen(control)) return []
    const x = left + width / 2
    const taker = [0, 11, -11]
      .map((beside) => top + height / 2 + beside)
      .map((y) => (isBeyond(control, x, y) ? null : pressedAt(x, y)))
      .find((other) => other && other !== control && !other.contains(control) && !control.contains(other))
    // What stands beside the page, such as its tabs, covers what is scrolled out of sight.
    if (!taker || floats(taker) !== floats(control) || taker.closest('main') !== control.closest('main')) return []
    const inner = taker.getBoundingClientRect()
    // A card that opens as a whole holds buttons of its own.
    if (inner.width * inner.height < (width * height) / 2) return []
    return [`a press on it goes to ${nameOf(taker)}: ${nameOf(control)}`]
  })
}

function hiddenPlace(): string[] {
  const place = document.querySelector('aside [aria-current="page"]')
  const frame = place?.closest('nav, [class*="overflow-y-auto"]')?.getBoundingClientRect()
  const box = place?.getBoundingClientRect()
  if (!place || !frame || !box?.height) return []
  const isInView = box.top >= frame.top - 4 && box.bottom <= Math.min(innerHeight, frame.bottom) + 4
  return isInView ? [] : [`the current place is out of sight: ${nameOf(place)}`]
}

const parts = [lostTexts, lostControls, squeezedNames, sidewaysParts, cutFigures, takenPresses, hiddenPlace]
const script = [
  `const controls = ${JSON.stringify(controls)}`,
  nameOf,
  isSeen,
  lossOf,
  pressedAt,
  isBeyond,
  ...parts,
].join('\n')

/** What people would see going wrong on the page as it stands, each with the part that is to blame. */
export const faultsOf = (page: Page): Promise<string[]> =>
  page.evaluate(`(() => { ${script}; return [...new Set([${parts.map(({ name }) => `...${name}()`).join(', ')}])] })()`)
