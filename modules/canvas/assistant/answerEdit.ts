import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { isObject, replyObject } from '~/packages/core/ai/replyObject'
import { translations } from '~/packages/core/translations'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { withMembers } from '~/shared/drawing/page/elementTree'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { elementsOfAnswer, groundOfAnswer } from './answeredElements'
import { remapFontEdits } from './brandFonts'
import { changeOfResult, type Prepared } from './changeOfResult'
import { applyAiEditResult, type EditAnswer, remapEditIds } from './editResult'
import { generate, wantedKind } from './generate'
import { brandLines, editInstruction, explicitLines } from './instructions'
import { digestOfPage, summarizeCanvas } from './pageDigest'
import { findPictureFor } from './pictures'
import { siteLines } from './siteContext'
import { styleLines } from './styleOfWish'
import { extractExplicitContent } from '~/shared/drawing/templates/matching/requestWords'
import { type Answer, askModel, type Wish } from './wish'

const { t } = translations

/** What is chosen comes first, then what is in view. */
function rankIn({ design, view }: CanvasEditor, elements: CanvasElement[]): (element: CanvasElement) => number {
  const chosen = new Set(withMembers(elements, design.state.get().selectedIds).map(({ id }) => id))
  const [seen, boxes] = [view.seen(), view.boxes()]
  return ({ id }) => {
    if (chosen.has(id)) return 0
    const box = boxes.boxOf(id)
    const isSeen =
      box &&
      box.x < seen.x + seen.width &&
      box.x + box.width > seen.x &&
      box.y < seen.y + seen.height &&
      box.y + box.height > seen.y
    return isSeen ? 1 : 2
  }
}

/** What a model says, as an object; words without one are its answer to a question. */
function readAnswer(said: string): EditAnswer & { make?: unknown } {
  try {
    const answer = replyObject(said)
    const lists = ['edits', 'imageGenerations', 'creations', 'deletions', 'duplications'] as const
    const sound = Object.fromEntries(
      lists.map((name) => [name, Array.isArray(answer[name]) ? answer[name].filter(isObject) : undefined]),
    )
    return { ...answer, ...sound }
  } catch (error) {
    if (said.includes('{')) {
      const words = t(
        'editor:aiAssistant.noSense',
        'The answer made no sense, so nothing was changed. Try other words.',
      )
      throw new Error(words, { cause: error })
    }
    return { message: said }
  }
}

const leftWords = (count: number) =>
  t('editor:aiAssistant.left', {
    defaultValue_one: '{{count}} thing stays as it is: it is locked, or the template fixes it.',
    defaultValue_other: '{{count}} things stay as they are: they are locked, or the template fixes them.',
    count,
  })

/** Writes a prepared change into the design, as one step, and says what became of it. */
export function carryOut({ design }: CanvasEditor, { change, changedIds, left }: Prepared, said: string): Answer {
  const { editingId } = design.state.get()
  // Whoever writes in a text that is being changed has to see that.
  if (editingId && changedIds.includes(editingId)) design.commitInteraction()
  const isDone = change.actions.length > 0 && design.run(change)
  const words = left > 0 ? leftWords(left) : ''
  if (!isDone) return { content: words || t('editor:aiAssistant.nothingChanged', 'Nothing was changed.') }
  mark(design, changedIds)
  return { content: [said, words].filter(Boolean).join(' '), isStep: true }
}

const markedFor = 2000

function mark(design: CanvasEditor['design'], ids: string[]): void {
  const markedIds = ids.filter(design.store.find)
  design.update({ markedIds })
  setTimeout(() => {
    if (design.state.get().markedIds === markedIds) design.update({ markedIds: undefined })
  }, markedFor)
}

const familiesIn = ({ edits = [], creations = [] }: EditAnswer): string[] =>
  [
    ...edits.flatMap(({ property, value }) => (property === 'fontFamily' ? value : [])),
    ...creations.map(({ fontFamily }) => fontFamily),
  ].filter((family) => typeof family === 'string')

/** No text can be measured before its typeface is there. */
export const loadFonts = (families: string[], { fonts }: Pick<Wish, 'fonts'>) =>
  Promise.all([...new Set(families)].map((family) => ensureFontLoaded(family, fonts, [400, 700])))

/** Changes the open page as it was asked for, at once and as one step. */
export async function answerEdit(wish: Wish): Promise<Answer> {
  const { editor, request, brand, brandName, tell, signal } = wish
  const { design } = editor
  const { pageId, selectedIds } = design.state.get()
  const page = design.store.page(pageId)
  if (!page) return { content: t('editor:aiAssistant.nothingChanged', 'Nothing was changed.') }
  const { elements, width, height } = page
  const { lines, aliases, left } = digestOfPage(elements, rankIn(editor, elements))
  const chosen = selectedIds.flatMap((id) => design.store.find(id) ?? [])
  const nameOf = new Map([...aliases].map(([name, id]) => [id, name]))
  const said = await askModel(wish, {
    system: editInstruction,
    lines: [
      summarizeCanvas(elements, chosen, width, height) || `Canvas: ${width}×${height}, nothing lies on it yet.`,
      chosen.length > 0
        ? `Selected: ${chosen
            .slice(0, 200)
            .flatMap(({ id }) => nameOf.get(id) ?? [])
            .join(', ')}`
        : '',
      `Page background: ${page.background?.gradient ?? page.background?.color ?? '#ffffff'}`,
      'Elements, the most important first:',
      lines,
      left > 0 ? `${left} more elements are not listed.` : '',
      ...brandLines(brand, brandName),
      ...siteLines(wish.site),
      ...(await styleLines(wish)),
      ...explicitLines(extractExplicitContent(request)),
      '',
      `Request: ${request}`,
    ],
  })
  const asked = readAnswer(said)
  const wanted = wantedKind(asked.make)
  if (wanted) return generate(wanted.kind, wish)
  const answer = remapEditIds(asked, aliases)
  const byId = new Map(elements.map((element) => [element.id, element]))
  const ofBrand = { ...answer, edits: remapFontEdits(answer.edits ?? [], brand.fonts, byId) }
  const sources = { findPicture: findPictureFor(wish), logos: brand.logos }
  const result = await applyAiEditResult(ofBrand, elements, new Map(), { ...sources, onProgress: tell, signal })
  const isQuestion =
    result.updates.length + result.creations.length + result.deletions.length + result.duplications.length === 0
  if (isQuestion && !result.pageBackground) return { content: result.message ?? result.summary }
  const [created, ground] = await Promise.all([
    elementsOfAnswer(result.creations, page, sources),
    groundOfAnswer(result.pageBackground, page.background, sources),
    loadFonts(familiesIn(ofBrand), wish),
  ])
  signal.throwIfAborted()
  // What was done meanwhile counts.
  return carryOut(editor, changeOfResult(design, result, { pageId, created, ground }), result.summary)
}
