import { keepReadable } from '~/modules/canvas/colors/keepReadable'
import { elementsOfAnswer, groundOfAnswer } from '~/modules/canvas/assistant/answeredElements'
import { loadFonts } from '~/modules/canvas/assistant/answerEdit'
import { patchOf } from '~/modules/canvas/assistant/changeOfResult'
import { applyAiEditResult, readEditAnswer, remapEditIds } from '~/modules/canvas/assistant/editResult'
import { remakeInstruction } from '~/modules/canvas/assistant/instructions'
import { digestOfPage } from '~/modules/canvas/assistant/pageDigest'
import { resizePage } from '~/modules/canvas/resize/resizePage'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { usualModels } from '~/packages/core/ai/chatStyles'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { fitChangedTexts, withWholeWords } from '~/shared/drawing/settling/fitChangedTexts'
import { keptIds, paperFor, type RemakeWish, requestOf, withinWish } from './remakeWish'

type Remaking = { signal: AbortSignal; onPage: (number: number, count: number) => void }

/** Pictures would cost more than somebody expects who wants another look. */
const sources = { findPicture: () => Promise.reject(new Error('No new pictures')), logos: [] }

async function remadePage(page: DesignPage, wish: RemakeWish, signal: AbortSignal): Promise<DesignPage> {
  const { elements, width, height, background } = page
  const kept = keptIds(page, wish.keeps)
  const { lines, aliases } = digestOfPage(
    elements.filter(({ id }) => !kept.has(id)),
    ({ type }) => (type === 'text' ? 0 : 1),
  )
  const { content } = await createAIGatewayClient().complete({
    feature: 'remake-pdf',
    model: usualModels.text,
    messages: [
      { role: 'system', content: remakeInstruction },
      {
        role: 'user',
        content: [
          `Canvas: ${width}×${height}`,
          `Page background: ${background?.gradient ?? background?.color ?? '#ffffff'}`,
          'Elements:',
          lines,
          '',
          `Request: ${requestOf(wish)}`,
        ].join('\n'),
      },
    ],
    max_tokens: 8000,
    temperature: 0.4,
    signal,
  })
  signal.throwIfAborted()
  const answer = withinWish(remapEditIds(readEditAnswer(content), aliases), wish, kept)
  await loadFonts(
    [...(answer.edits ?? []), ...(answer.creations ?? [])].flatMap((one) => {
      const family = 'property' in one && one.property === 'fontFamily' ? one.value : Reflect.get(one, 'fontFamily')
      return typeof family === 'string' ? family : []
    }),
    {},
  )
  const result = await applyAiEditResult(answer, elements, new Map(), { ...sources, signal })
  const updates = new Map(result.updates.map((one) => [one.elementId, one.updates]))
  const gone = new Set(result.deletions)
  const changed = elements.flatMap((element) => {
    if (gone.has(element.id)) return []
    const update = updates.get(element.id)
    return update ? { ...element, ...patchOf(element, update) } : element
  })
  const created = await elementsOfAnswer(result.creations, page, sources)
  const isText = ({ type }: { type: string }) => type === 'text'
  // New shapes lie behind what was there, so that they cover nothing.
  const all = [...created.filter((one) => !isText(one)), ...changed, ...created.filter(isText)]
  const ground = (await groundOfAnswer(result.pageBackground, page, {})) ?? background
  const [remade = page] = fitChangedTexts([page], [{ ...page, elements: all }]).pages
  return keepReadable({ ...remade, background: ground }, [], remade)
}

/** Pages that were made before one failed, or somebody stopped: the same wish goes on after them. */
const begun = new WeakMap<DesignPage, { wish: RemakeWish; made: DesignPage }>()

/** The pages of a document in another look, one after the other. */
export async function remakePages(
  pages: DesignPage[],
  wish: RemakeWish,
  { signal, onPage }: Remaking,
): Promise<DesignPage[]> {
  const remade: DesignPage[] = []
  for (const [at, page] of pages.entries()) {
    signal.throwIfAborted()
    onPage(at + 1, pages.length)
    const known = begun.get(page)
    // oxlint-disable-next-line no-await-in-loop -- each costs its workspace something, and may be the last that it has
    const made = known?.wish === wish ? known.made : await remadePage(page, wish, signal)
    begun.set(page, { wish, made })
    remade.push(wish.size === 'same' ? made : resizePage(made, paperFor(made, wish.size), withWholeWords).page)
  }
  for (const page of pages) begun.delete(page)
  return remade
}
