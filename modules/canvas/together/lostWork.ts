import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import { showToast } from '~/shared/ui/showToast'
import { differingFields } from './differingFields'
import { freeOfLost } from './freeOfLost'
import { sharedFields } from './sharedElement'

const label = text('editor:together.bringBack', 'Bring it back')
/** Long enough to look up from what one was typing. */
const shownFor = 30_000

const saysOther = (before: CanvasElement, after: CanvasElement) =>
  Object.keys(differingFields(sharedFields(before), sharedFields(after)) ?? {}).some((field) =>
    /^(richText|text|cell )/.test(field),
  )

/** What is new between two states of the pages, or has other words: somebody would miss it. */
export function writtenBetween(before: DesignPage[], after: DesignPage[]): string[] {
  const former = new Map(before.map((page) => [page.id, page.elements]))
  return after.flatMap(({ id, elements }) => {
    const known = former.get(id) ?? []
    if (known === elements) return []
    const old = new Map(known.map((element) => [element.id, element]))
    const pairs =
      replacedElements(known, elements) ?? elements.map((element) => [old.get(element.id), element] as const)
    return pairs.flatMap(([previous, next]) =>
      previous !== next && (!previous || saysOther(previous, next)) ? next.id : [],
    )
  })
}

const elementIds = (pages: DesignPage[]) => new Set(pages.flatMap(({ elements }) => elements.map(({ id }) => id)))

/** The elements of a page with those that are to come back, each above what it lay on. */
function withReturned(now: CanvasElement[], before: CanvasElement[], ids: ReadonlySet<string>): CanvasElement[] {
  const elements = [...now]
  let below = -1
  for (const element of before) {
    const place = elements.findIndex(({ id }) => id === element.id)
    if (place !== -1) below = place
    else if (ids.has(element.id)) elements.splice((below += 1), 0, element)
  }
  return elements
}

/** The pages of now with some elements of before, and with the pages on which these lay. */
export function withLost(now: DesignPage[], before: DesignPage[], ids: ReadonlySet<string>): DesignPage[] {
  const old = new Map(before.map((page) => [page.id, page]))
  const pages = now.map((page) => {
    const elements = old.get(page.id)?.elements ?? []
    const isConcerned = elements.some(({ id }) => ids.has(id))
    return isConcerned ? { ...page, elements: withReturned(page.elements, elements, ids) } : page
  })
  const there = new Set(now.map(({ id }) => id))
  for (const [place, page] of before.entries()) {
    if (!there.has(page.id) && page.elements.some(({ id }) => ids.has(id))) pages.splice(place, 0, page)
  }
  return freeOfLost(before, pages)
}

/** Tells the person that a colleague has deleted what they were writing, without having seen it, and lets them bring it back. */
export function tellOfLost(
  design: OpenDesign,
  written: Iterable<string>,
  before: DesignPage[],
  after: DesignPage[],
): void {
  const [former, now] = [elementIds(before), elementIds(after)]
  const lost = new Set([...written].filter((id) => former.has(id) && !now.has(id)))
  if (lost.size === 0) return
  const { t } = translations
  showToast({
    kind: 'info',
    title: t('editor:together.deleted', 'A colleague deleted something that you were working on'),
    text: t('editor:together.deletedKept', 'Your work in it is kept, and you can bring it back for everyone.'),
    duration: shownFor,
    action: {
      label: t(label.key, label.english),
      onClick() {
        const pages = design.store.pages.get()
        design.restore({ label, actions: actionsBetween(pages, withLost(pages, before, lost)) })
      },
    },
  })
}

export type Written = {
  note: (before: DesignPage[], after: DesignPage[]) => void
  tellOfLost: (before: DesignPage[], after: DesignPage[]) => void
  stop: () => void
}

/** By then a page has heard what others did before they knew of something that was sent. */
const hearingTime = 5000

/** Remembers what the person has written and others may not have seen yet. */
export function followWritten(design: OpenDesign, isSent: () => boolean): Written {
  /** With those that were sent the last time that somebody looked. */
  const written = new Map<string, boolean>()
  const timer = setInterval(() => {
    if (!isSent()) return
    for (const [id, wasSent] of written) {
      if (wasSent) written.delete(id)
      else written.set(id, true)
    }
  }, hearingTime)
  return {
    note(before, after) {
      for (const id of writtenBetween(before, after)) written.set(id, false)
    },
    tellOfLost(before, after) {
      if (written.size > 0) tellOfLost(design, written.keys(), before, after)
    },
    stop: () => clearInterval(timer),
  }
}
